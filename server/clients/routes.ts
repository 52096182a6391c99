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
const clientsOrOrders = section(Module.Clients, Module.Orders)
const clientsOrRecommendations = section(Module.Clients, Module.Recommendations)

export const clientsRoutes = [
  ...underAccount([
    get('auto-service-client-sources', clientsOrOrders, listSources),
    get('auto-service-clients', clientsOrOrders, listClients),
    post('auto-service-clients', clientsOrOrders, addClient),
    get('auto-service-clients/:clientId', clients, showClient),
    put('auto-service-clients/:clientId', clients, changeClient),
    del('auto-service-clients/:clientId', clients, deleteClient),

    get('auto-service-clients/:clientId/vehicles', clientsOrOrders, listClientVehicles),
    post('auto-service-clients/:clientId/vehicles', clientsOrOrders, addVehicle),
    put('auto-service-clients/:clientId/vehicles/:vehicleId', clientsOrOrders, changeVehicle),
    del('auto-service-clients/:clientId/vehicles/:vehicleId', clients, deleteVehicle),
    get('vehicles', section(Module.Profit), listVehicles),
    get('vin-lookup', section(Module.VinLookup), lookUpVin, { ownTransactions: true }),

    get('auto-service-vehicles/:vehicleId/recommendations', clientsOrRecommendations, listRecommendations),
    post('auto-service-vehicles/:vehicleId/recommendations', clientsOrRecommendations, addRecommendation),
    post('auto-service-vehicles/:vehicleId/recommendations/:recommendationId/complete', clientsOrRecommendations, completeRecommendation),
    del('auto-service-vehicles/:vehicleId/recommendations/:recommendationId', clientsOrRecommendations, deleteRecommendation),
  ]),

  get('vehicle-makes', user, listMakes),
  get('vehicle-makes/:makeId/models', user, listModels),
]
