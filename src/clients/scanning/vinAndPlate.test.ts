import { expect, it } from 'vitest'
import { findPlate, findVin } from './vinAndPlate'

const vin = 'XTA210990Y2696969'

it.each([
  ['alone', `${vin}\n`, vin],
  ['in small letters and with gaps', 'xta 210990\ny2696969', vin],
  ['behind its label', `VIN ${vin}`, vin],
  ['joined to its label', `(VIN):${vin}`, vin],
  ['among other words', `YEAR 2010\n| ${vin} |\nMASS 1500 KG`, vin],
  ['behind Cyrillic letters', 'ХТА210990У2696969', vin],
  ['with a letter that no VIN has', 'XTAZ1O990Y2696969', undefined],
  ['beside the weights of a type plate', `VOLKSWAGEN\n${vin}\n1560 kg\n0-2040 kg`, vin],
  ['in these weights alone', 'e1*2001/116\n1560 kg\n0-2040 kg\n1- 1050 kg\n2- 1030 kg', undefined],
  ['in weights read without gaps', '1560kg 0-2040kg 1050 kg', undefined],
  ['inside other words', 'IDENTIFICATION 2014\nMAXMASS 1500 KG 00001234', undefined],
])('finds a VIN %s', (_case, recognised, found) => expect(findVin(recognised)).toBe(found))

it.each([
  ['in Cyrillic letters', 'А 123 ВС 777', 'А123ВС777'],
  ['in the Latin letters that look the same', 'a123bc|777', 'А123ВС777'],
  ['with the country below the region', '[M771TY 26]\nRUS', 'М771ТУ26'],
  ['whose letter O was read as a zero', '0909X0 178', 'О909ХО178'],
  ['of another country', 'AB 1234 CD', undefined],
])('finds a number plate %s', (_case, recognised, found) => expect(findPlate(recognised)).toBe(found))
