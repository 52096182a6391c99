/**
 * The makes and models that shops meet most, spelled as their makers do, though without accents, which nobody
 * types. What is added here joins every database at its next start, and takes the place of what shops have typed alike.
 */
const commonModels = {
  'Acura': 'ILX, MDX, RDX, RLX, TLX, TSX, ZDX',
  'Alfa Romeo': '147, 156, 159, 166, Giulia, Giulietta, MiTo, Stelvio, Tonale',
  'Aston Martin': 'DB9, DB11, DBS, DBX, Rapide, Vantage',
  'Audi':
    '80, 100, A1, A2, A3, A4, A4 allroad, A5, A6, A6 allroad, A7, A8, e-tron, e-tron GT, Q2, Q3, Q4 e-tron, Q5, Q6, Q7, Q8, Q8 e-tron, R8, RS 3, RS 4, RS 5, RS 6, RS 7, RS Q8, S3, S4, S5, S6, S7, S8, SQ5, SQ7, SQ8, TT',
  'Aurus': 'Komendant, Senat',
  'Avatr': '06, 07, 11, 12',
  'BAIC': 'BJ30, BJ40, BJ60, BJ80, U5 Plus, X3, X35, X55, X7, X75',
  'Belgee': 'S50, X50, X70, X80',
  'Bentley': 'Bentayga, Continental GT, Flying Spur, Mulsanne',
  'Bestune': 'B70, T55, T77, T90, T99',
  'BMW':
    '1 Series, 2 Series, 2 Series Active Tourer, 2 Series Gran Coupe, 3 Series, 3 Series GT, 4 Series, 5 Series, 5 Series GT, 6 Series, 6 Series GT, 7 Series, 8 Series, i3, i4, i5, i7, i8, iX, iX1, iX3, M2, M3, M4, M5, M6, M8, X1, X2, X3, X3 M, X4, X4 M, X5, X5 M, X6, X6 M, X7, XM, Z3, Z4',
  'Brilliance': 'H230, H530, M1, M2, V3, V5',
  'Buick': 'Enclave, Encore, Envision, GL8, LaCrosse, Regal',
  'BYD': 'Atto 3, Chaser, Dolphin, F3, Han, Leopard 5, Qin, Sea Lion 07, Seagull, Seal, Song L, Song Plus, Tang, Yuan Plus, Yuan Up',
  'Cadillac': 'ATS, BLS, CT4, CT5, CT6, CTS, DTS, Escalade, SRX, STS, XT4, XT5, XT6',
  'Changan': 'Alsvin, CS35, CS35 Plus, CS55, CS55 Plus, CS75, CS75 Plus, CS85 Coupe, CS95, Eado, Eado Plus, Hunter Plus, Lamore, UNI-K, UNI-S, UNI-T, UNI-V, UNI-Z',
  'Chery':
    'Amulet, Arrizo 5, Arrizo 7, Arrizo 8, Bonus, CrossEastar, Fora, Indis, Kimo, M11, QQ6, Tiggo, Tiggo 2, Tiggo 3, Tiggo 4, Tiggo 4 Pro, Tiggo 5, Tiggo 7, Tiggo 7 Pro, Tiggo 7 Pro Max, Tiggo 7L, Tiggo 8, Tiggo 8 Pro, Tiggo 8 Pro Max, Tiggo 9, Very',
  'Chevrolet':
    'Aveo, Blazer, Camaro, Captiva, Cobalt, Corvette, Cruze, Epica, Equinox, Evanda, Express, Impala, Lacetti, Lanos, Malibu, Monza, Niva, Onix, Orlando, Rezzo, Silverado, Spark, Suburban, Tahoe, Tracker, TrailBlazer, Traverse, Viva, Volt',
  'Chrysler': '300C, 300M, Concorde, Crossfire, Grand Voyager, Neon, Pacifica, PT Cruiser, Sebring, Stratus, Town & Country, Voyager',
  'Citroen':
    'Berlingo, C-Crosser, C-Elysee, C1, C2, C3, C3 Aircross, C3 Picasso, C4, C4 Aircross, C4 Picasso, C5, C5 Aircross, C6, DS3, DS4, DS5, Grand C4 Picasso, Jumper, Jumpy, SpaceTourer, Xsara, Xsara Picasso',
  'CUPRA': 'Ateca, Born, Formentor, Leon',
  'Dacia': 'Duster, Jogger, Logan, Sandero, Spring',
  'Daewoo': 'Espero, Evanda, Gentra, Lacetti, Lanos, Leganza, Matiz, Nexia, Nubira, Tacuma, Winstorm',
  'DAF': 'CF, LF, XF, XG',
  'Daihatsu': 'Copen, Cuore, Materia, Mira, Move, Sirion, Terios, YRV',
  'Datsun': 'mi-DO, on-DO',
  'Dodge': 'Avenger, Caliber, Caravan, Challenger, Charger, Dart, Durango, Grand Caravan, Intrepid, Journey, Magnum, Neon, Nitro, RAM 1500, Stratus, Viper',
  'Dongfeng': '580, Aeolus Huge, Aeolus Shine, Aeolus Shine Max, AX7, DF6, H30 Cross, Mage, S30',
  'DS': 'DS 3, DS 3 Crossback, DS 4, DS 5, DS 7 Crossback, DS 9',
  'Evolute': 'i-Joy, i-Jet, i-Pro, i-Space, i-Van',
  'EXEED': 'Exlantix ES, Exlantix ET, LX, RX, TXL, VX',
  'FAW': 'B50, Besturn X40, Besturn X80, Oley, V5, X40, X80',
  'Ferrari': '296 GTB, 458, 488, California, F8, Portofino, Purosangue, Roma',
  'Fiat': '500, 500X, Albea, Bravo, Doblo, Ducato, Fiorino, Freemont, Fullback, Grande Punto, Linea, Panda, Punto, Scudo, Stilo, Tipo, Uno',
  'Ford':
    'Bronco, C-MAX, EcoSport, Edge, Escape, Escort, Expedition, Explorer, F-150, Fiesta, Focus, Fusion, Galaxy, Grand C-MAX, Ka, Kuga, Maverick, Mondeo, Mustang, Mustang Mach-E, Puma, Ranger, S-MAX, Scorpio, Sierra, Tourneo Connect, Tourneo Custom, Transit, Transit Connect, Transit Custom',
  'Foton': 'Aumark, Ollin, Sauvana, Toano, Tunland, View',
  'GAC': 'Empow, GN8, GS3, GS4, GS5, GS8, M8, S7, S9',
  'Geely':
    'Atlas, Atlas Pro, Cityray, Coolray, Emgrand, Emgrand 7, Emgrand EC7, Emgrand X7, EX5, Galaxy E5, GC6, Geometry C, GS, MK, MK Cross, Monjaro, Okavango, Otaka, Preface, Tugella, Vision',
  'Genesis': 'G70, G80, G90, GV60, GV70, GV80',
  'GMC': 'Acadia, Canyon, Envoy, Savana, Sierra, Terrain, Yukon',
  'Great Wall': 'Coolbear, Deer, Florid, Hover, Hover H3, Hover H5, Hover H6, Hover M2, Hover M4, Pegasus, Poer, Safe, Sailor, Voleex C10, Voleex C30, Wingle 5, Wingle 7',
  'Haima': '3, 7, 7X, 8S, M3',
  'Haval': 'Dargo, Dargo X, F7, F7x, H2, H3, H5, H6, H6 Coupe, H7, H8, H9, Jolion, M6',
  'Hino': '300, 500, 700',
  'Honda':
    'Accord, Airwave, Avancier, Breeze, City, Civic, Civic Type R, CR-V, CR-Z, Crosstour, Element, Fit, FR-V, Freed, HR-V, Insight, Inspire, Integra, Jazz, Legend, Logo, Mobilio, N-BOX, Odyssey, Partner, Passport, Pilot, Prelude, Ridgeline, S2000, Shuttle, Stepwgn, Stream, Torneo, Vezel',
  'Hongqi': 'E-HS9, EH7, EHS5, H5, H6, H7, H9, HQ9, HS3, HS5, HS7',
  'Hummer': 'H1, H2, H3',
  'Hyundai':
    'Accent, Atos, Azera, Coupe, Creta, Elantra, Equus, Galloper, Genesis, Getz, Grand Santa Fe, Grand Starex, Grandeur, H-1, H350, HD35, HD65, HD78, i10, i20, i30, i40, IONIQ 5, IONIQ 6, ix35, ix55, Kona, Lavita, Matrix, Mufasa, Palisade, Porter, Santa Fe, Santamo, Solaris, Sonata, Starex, Staria, Terracan, Trajet, Tucson, Veloster, Venue, Verna, XG',
  'Infiniti': 'ESQ, EX25, EX35, EX37, FX30d, FX35, FX37, FX45, FX50, G25, G35, G37, JX35, M25, M35, M37, M56, Q30, Q50, Q60, Q70, QX30, QX50, QX55, QX56, QX60, QX70, QX80',
  'Isuzu': 'Bighorn, D-Max, ELF, Forward, MU-X, NLR, NMR, NPR, Rodeo, Trooper, VehiCROSS',
  'Iveco': 'Daily, Eurocargo, S-Way, Stralis',
  'JAC': 'J7, J7 Plus, JS3, JS4, JS6, N25, N35, N56, N80, N90, N120, Refine, Rein, S3, S5, S7, Sunray, T6, T8, T8 Pro, T9',
  'JAECOO': 'J5, J6, J7, J8',
  'Jaguar': 'E-Pace, F-Pace, F-Type, I-Pace, S-Type, X-Type, XE, XF, XJ, XK',
  'Jeep': 'Cherokee, Commander, Compass, Gladiator, Grand Cherokee, Liberty, Patriot, Renegade, Wrangler',
  'Jetour': 'Dashing, T1, T2, X50, X70, X70 Plus, X90, X90 Plus, X95',
  'Kaiyi': 'E5, X3, X3 Pro, X7 Kunlun',
  'Kia':
    'Avella, Bongo, Cadenza, Carens, Carnival, Ceed, Ceed SW, Cerato, Clarus, EV5, EV6, EV9, K3, K4, K5, K7, K8, K9, K900, Magentis, Mohave, Morning, Niro, Opirus, Optima, Picanto, ProCeed, Quoris, Ray, Rio, Rio X, Rio X-Line, Seltos, Shuma, Sorento, Sorento Prime, Soul, Spectra, Sportage, Stinger, Telluride, Venga, XCeed',
  'LADA':
    '2101, 2102, 2103, 2104, 2105, 2106, 2107, 2108, 2109, 21099, 2110, 2111, 2112, 2113, 2114, 2115, 2120 Надежда, 2121 Нива, 2131, 4x4, Aura, Azimut, Ellada, Granta, Granta Cross, Iskra, Kalina, Kalina Cross, Largus, Largus Cross, Niva, Niva Legend, Niva Travel, Priora, Vesta, Vesta Cross, Vesta SW, Vesta SW Cross, XRAY, XRAY Cross, Ока',
  'Lamborghini': 'Aventador, Gallardo, Huracan, Urus',
  'Lancia': 'Delta, Lybra, Thesis, Ypsilon',
  'Land Rover': 'Defender, Discovery, Discovery Sport, Freelander, Range Rover, Range Rover Evoque, Range Rover Sport, Range Rover Velar',
  'Lexus': 'CT, ES, GS, GX, HS, IS, LC, LM, LS, LX, NX, RC, RX, RZ, SC, TX, UX',
  'Li Auto': 'L6, L7, L8, L9, MEGA, ONE',
  'Lifan': 'Breez, Cebrium, Celliya, Murman, MyWay, Smily, Solano, X50, X60, X70',
  'Lincoln': 'Aviator, Continental, Corsair, MKC, MKX, MKZ, Nautilus, Navigator, Town Car',
  'Livan': 'S6 Pro, X3 Pro, X6 Pro',
  'Lynk & Co': '01, 02, 03, 05, 06, 08, 09',
  'MAN': 'TGA, TGE, TGL, TGM, TGS, TGX',
  'Maserati': 'Ghibli, GranTurismo, Grecale, Levante, Quattroporte',
  'Mazda':
    '2, 3, 3 MPS, 5, 6, 6 MPS, 121, 323, 626, Atenza, Axela, Biante, Bongo, BT-50, Capella, CX-3, CX-30, CX-4, CX-5, CX-50, CX-60, CX-7, CX-8, CX-9, CX-90, Demio, Familia, Millenia, MPV, MX-3, MX-30, MX-5, MX-6, Premacy, RX-7, RX-8, Tribute, Verisa, Xedos 6, Xedos 9',
  'Mercedes-Benz':
    '190, A-Class, Actros, AMG GT, Atego, Axor, B-Class, C-Class, CL-Class, CLA, CLC, CLE, CLK, CLS, E-Class, EQA, EQB, EQC, EQE, EQS, G-Class, GL-Class, GLA, GLB, GLC, GLC Coupe, GLE, GLE Coupe, GLK, GLS, M-Class, Maybach S-Class, R-Class, S-Class, SL, SLK, Sprinter, V-Class, Vaneo, Vario, Viano, Vito, X-Class',
  'MG': '3, 4, 5, 6, 7, HS, One, RX5, ZS',
  'MINI': 'Clubman, Cooper, Cooper S, Countryman, Hatch, John Cooper Works, One, Paceman',
  'Mitsubishi':
    'ASX, Airtrek, Carisma, Challenger, Chariot, Colt, Delica, Delica D:5, Diamante, Dingo, Eclipse, Eclipse Cross, Endeavor, Fuso Canter, Galant, Grandis, i-MiEV, L200, L300, Lancer, Lancer Evolution, Legnum, Mirage, Montero, Montero Sport, Outlander, Pajero, Pajero iO, Pajero Mini, Pajero Pinin, Pajero Sport, RVR, Space Star, Space Wagon, Xpander',
  'Nissan':
    '350Z, 370Z, AD, Almera, Almera Classic, Almera Tino, Altima, Ariya, Armada, Atlas, Avenir, Bluebird, Bluebird Sylphy, Cedric, Cefiro, Cube, Dualis, Elgrand, Expert, Fuga, GT-R, Juke, Lafesta, Laurel, Leaf, Liberty, March, Maxima, Micra, Murano, Navara, Note, NP300, NV200, Pathfinder, Patrol, Presage, Presea, Primera, Pulsar, Qashqai, Qashqai+2, Rogue, Safari, Sentra, Serena, Silvia, Skyline, Stagea, Sunny, Teana, Terrano, Tiida, Tino, Vanette, Versa, Wingroad, X-Trail',
  'OMODA': 'C5, C7, E5, S5, S5 GT',
  'Opel':
    'Agila, Antara, Ascona, Astra, Astra GTC, Calibra, Combo, Corsa, Crossland, Frontera, Grandland, Insignia, Kadett, Meriva, Mokka, Monterey, Movano, Omega, Signum, Tigra, Vectra, Vivaro, Zafira, Zafira Life, Zafira Tourer',
  'Peugeot':
    '1007, 106, 107, 2008, 205, 206, 207, 208, 3008, 301, 306, 307, 308, 309, 4007, 4008, 405, 406, 407, 408, 5008, 508, 605, 607, 807, Bipper, Boxer, Expert, Partner, RCZ, Rifter, Traveller',
  'Polestar': '2, 3, 4',
  'Pontiac': 'Aztek, Bonneville, Firebird, Grand Am, Grand Prix, Solstice, Vibe',
  'Porsche': '718 Boxster, 718 Cayman, 911, Boxster, Cayenne, Cayenne Coupe, Cayman, Macan, Panamera, Taycan',
  'RAM': '1500, 2500, 3500, ProMaster',
  'Ravon': 'Gentra, Matiz, Nexia R3, R2, R4',
  'Renault':
    '19, Arkana, Captur, Clio, Dokker, Duster, Espace, Fluence, Grand Scenic, Kadjar, Kangoo, Kaptur, Koleos, Laguna, Latitude, Logan, Logan Stepway, Lodgy, Master, Megane, Megane RS, Modus, Safrane, Sandero, Sandero Stepway, Scenic, Symbol, Talisman, Trafic, Twingo, Vel Satis, Zoe',
  'Rolls-Royce': 'Cullinan, Dawn, Ghost, Phantom, Spectre, Wraith',
  'Rover': '25, 45, 75, 200, 400, 600, 800',
  'Saab': '9-3, 9-5, 900, 9000',
  'Scania': 'G-series, P-series, R-series, S-series',
  'SEAT': 'Alhambra, Altea, Altea Freetrack, Arosa, Ateca, Cordoba, Ibiza, Leon, Tarraco, Toledo',
  'Skoda': 'Citigo, Enyaq, Fabia, Favorit, Felicia, Kamiq, Karoq, Kodiaq, Octavia, Octavia RS, Octavia Scout, Praktik, Rapid, Roomster, Scala, Superb, Yeti',
  'smart': '#1, #3, forfour, fortwo, roadster',
  'Solaris': 'HC, HS, KRS, KRX',
  'Sollers': 'Argo, Atlant, SF1, SF5, SP7, ST6, ST8, TR80',
  'SsangYong': 'Actyon, Actyon Sports, Chairman, Istana, Korando, Korando Sports, Kyron, Musso, Musso Sport, Rexton, Rexton Sports, Rodius, Stavic, Tivoli, Torres, XLV',
  'Subaru':
    'Ascent, Baja, BRZ, Crosstrek, Exiga, Forester, Impreza, Impreza WRX, Impreza WRX STI, Justy, Legacy, Legacy Lancaster, Levorg, Libero, Outback, Pleo, R2, Solterra, Traviq, Trezia, Tribeca, Vivio, WRX, WRX STI, XV',
  'Suzuki': 'Aerio, Alto, Baleno, Cultus, Ertiga, Escudo, Every, Grand Vitara, Grand Vitara XL-7, Ignis, Jimny, Kizashi, Liana, Samurai, Solio, Splash, Swift, SX4, Vitara, Wagon R, X-90',
  'SWM': 'G01, G01F, G05 Pro, Tiger',
  'TANK': '300, 400, 500, 700',
  'Tenet': 'T4, T7, T8',
  'Tesla': 'Cybertruck, Model 3, Model S, Model X, Model Y',
  'Toyota':
    '4Runner, Allex, Allion, Alphard, Altezza, Aqua, Aristo, Aurion, Auris, Avalon, Avensis, Aygo, bZ3, bZ4X, C-HR, Caldina, Cami, Camry, Carina, Carina E, Celica, Chaser, Corolla, Corolla Axio, Corolla Cross, Corolla Fielder, Corolla Rumion, Corolla Runx, Corolla Spacio, Corolla Verso, Corona, Cresta, Crown, Dyna, Echo, Estima, FJ Cruiser, Fortuner, Frontlander, Funcargo, Gaia, Granvia, GT86, Harrier, Hiace, Highlander, Hilux, Hilux Surf, Ipsum, iQ, Isis, Ist, Kluger, Land Cruiser 70, Land Cruiser 80, Land Cruiser 100, Land Cruiser 200, Land Cruiser 250, Land Cruiser 300, Land Cruiser Prado, Lite Ace, Mark II, Mark X, Matrix, MR2, Nadia, Noah, Opa, Passo, Picnic, Platz, Porte, Premio, Previa, Prius, Probox, Progres, Ractis, Raum, RAV4, Roomy, Rush, Sequoia, Sienna, Sienta, Soarer, Sprinter, Starlet, Succeed, Supra, Tacoma, Town Ace, Tundra, Urban Cruiser, Vellfire, Venza, Verossa, Verso, Vista, Vitz, Voltz, Voxy, Wildlander, Wish, Yaris, Yaris Cross',
  'Volkswagen':
    'Amarok, Arteon, Atlas, Beetle, Bora, Caddy, California, Caravelle, Crafter, Eos, Golf, Golf GTI, Golf Plus, ID.3, ID.4, ID.6, Jetta, LT, Lupo, Multivan, Passat, Passat CC, Phaeton, Pointer, Polo, Scirocco, Sharan, T-Cross, T-Roc, Taigo, Taos, Tayron, Teramont, Tiguan, Touareg, Touran, Transporter, Up!, Vento',
  'Volvo':
    '240, 440, 460, 740, 850, 940, 960, C30, C40, C70, EX30, EX90, FH, FL, FM, FMX, S40, S60, S70, S80, S90, V40, V40 Cross Country, V50, V60, V60 Cross Country, V70, V90, V90 Cross Country, XC40, XC60, XC70, XC90',
  'Voyah': 'Courage, Dream, Free, Passion',
  'Xcite': 'X-Cross 7, X-Cross 8',
  'Xiaomi': 'SU7, YU7',
  'Xpeng': 'G3, G6, G9, P5, P7, X9',
  'Zeekr': '001, 007, 009, 7X, 9X, X',
  'Zotye': 'Coupa, T600, Z300',
  'ГАЗ':
    '21 Волга, 24 Волга, 3102 Волга, 31029 Волга, 3110 Волга, 31105 Волга, 3302 ГАЗель, 33023 ГАЗель Фермер, 2705 ГАЗель, 2752 Соболь, 2217 Соболь, 3221 ГАЗель, 3307, 3309, 53, 66, 69, ГАЗель Business, ГАЗель NEXT, ГАЗель NN, ГАЗон NEXT, Садко, Соболь NN, Валдай, Валдай NEXT, Siber',
  'ЗАЗ': '968 Запорожец, 1102 Таврия, 1103 Славута, Chance, Sens, Vida',
  'ЗИЛ': '130, 131, 4331, 5301 Бычок',
  'ИЖ': '2125 Комби, 2126 Ода, 2715, 2717',
  'КАМАЗ': '4308, 43118, 5320, 53215, 5490, 54901, 5511, 55102, 55111, 6520, 65115, 65116, 65117, 6522, Компас',
  'Москвич': '3, 3e, 5, 6, 8, 400, 408, 412, 2140, 2141, Святогор, Князь Владимир, Юрий Долгорукий',
  'ПАЗ': '3203, 3204, 3205, 4234, Vector NEXT',
  'УАЗ': '3151, 31512, 31514, 31519, 3160, 3162 Simbir, 2206 Буханка, 3303, 3741 Буханка, 3909, 39094 Фермер, 469, Hunter, Patriot, Pickup, Профи',
  'Урал': '375, 4320, 5557, NEXT',
}

export const makesAndModels = Object.fromEntries(Object.entries(commonModels).map(([make, models]) => [make, models.split(', ')]))
