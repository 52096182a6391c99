/*
 * Pairs each method and path with the access rule that guards it and the handler that answers it.
 * Routes inside underAccount concern one shop, and their handlers work with its accountId. The two
 * lists of makes and models stand outside, since the catalogue is common to all accounts: their
 * handlers take the account from the caller, who may have none. The names after a colon are the
 * keys under which handlers read params, so renaming one here means renaming it there.
 */
import type { AutoServiceClient, ClientSource, Vehicle, VehicleMake, VehicleModel, VehicleRecommendation, VinLookupResult } from '../../records/clients'
import { Module } from '../../records/modules'
import { section, user } from '../core/access'
import { del, get, post, put, underAccount } from '../core/requests'
import { addClient, changeClient, deleteClient, listClients, showClient } from './clients'
import { listSources } from './clientSources'
import { addRecommendation, completeRecommendation, deleteRecommendation, listRecommendations } from './recommendations'
import { listMakes, listModels } from './vehicleCatalogue'
import { addVehicle, changeVehicle, deleteVehicle, listClientVehicles, listVehicles } from './vehicles'
import { lookUpVin } from './vinLookup'

const clients = section(Module.Clients)
/**
 * Covers listing and adding clients and listing, adding and changing vehicles. Deleting either,
 * and opening or changing a single client, stays with the narrower rule above.
 */
const clientsOrOrders = section(Module.Clients, Module.Orders)
const clientsOrRecommendations = section(Module.Clients, Module.Recommendations)

/**
 * The VIN lookup alone asks for ownTransactions: its handler waits for an outside service between
 * its queries.
 */
export const clientsRoutes = [
  ...underAccount([
    get<ClientSource[]>('auto-service-client-sources', clientsOrOrders, listSources),
    get<AutoServiceClient[]>('auto-service-clients', clientsOrOrders, listClients),
    post<AutoServiceClient>('auto-service-clients', clientsOrOrders, addClient),
    get<AutoServiceClient>('auto-service-clients/:clientId', clients, showClient),
    put<AutoServiceClient>('auto-service-clients/:clientId', clients, changeClient),
    del('auto-service-clients/:clientId', clients, deleteClient),

    get<Vehicle[]>('auto-service-clients/:clientId/vehicles', clientsOrOrders, listClientVehicles),
    post<Vehicle>('auto-service-clients/:clientId/vehicles', clientsOrOrders, addVehicle),
    put<Vehicle>('auto-service-clients/:clientId/vehicles/:vehicleId', clientsOrOrders, changeVehicle),
    del('auto-service-clients/:clientId/vehicles/:vehicleId', clients, deleteVehicle),
    get<Vehicle[]>('vehicles', section(Module.Profit), listVehicles),
    get<VinLookupResult>('vin-lookup', section(Module.VinLookup), lookUpVin, { ownTransactions: true }),

    get<VehicleRecommendation[]>('auto-service-vehicles/:vehicleId/recommendations', clientsOrRecommendations, listRecommendations),
    post<VehicleRecommendation>('auto-service-vehicles/:vehicleId/recommendations', clientsOrRecommendations, addRecommendation),
    post<VehicleRecommendation>('auto-service-vehicles/:vehicleId/recommendations/:recommendationId/complete', clientsOrRecommendations, completeRecommendation),
    del('auto-service-vehicles/:vehicleId/recommendations/:recommendationId', clientsOrRecommendations, deleteRecommendation),
  ]),

  get<VehicleMake[]>('vehicle-makes', user, listMakes),
  get<VehicleModel[]>('vehicle-makes/:makeId/models', user, listModels),
]
