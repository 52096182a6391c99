// Loaded before everything else: a Node.js that is too old can't even read the rest.
const oldest = require('../package.json').engines.node.replace('>=', '')
if (process.versions.node.localeCompare(oldest, 'en', { numeric: true }) < 0) {
  console.error(`Node.js ${process.versions.node} is too old: version ${oldest} or newer is needed.`)
  process.exit(1)
}
