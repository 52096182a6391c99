const describe = () => ({})

/**
 * The build puts this in the place of the library that describes request bodies to the server: the client needs their
 * types alone, and the library is as large as React.
 */
export default new Proxy({}, { get: () => describe })
