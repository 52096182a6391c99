import { job, type PayMode, rate, usualMasterFigures } from './normHour'

// Becomes the script of the norm-hour calculator, which reckons with every keystroke.

const element = (id: string) => document.getElementById(id)!
const valueOf = (id: string) => (element(id) as HTMLInputElement | HTMLSelectElement).value

function showRate() {
  show(
    rate({
      fixed: valueOf('r-fixed'),
      payroll: valueOf('r-payroll'),
      profit: valueOf('r-profit'),
      posts: valueOf('r-posts'),
      days: valueOf('r-days'),
      hours: valueOf('r-hours'),
      load: valueOf('r-load'),
    }),
  )
  element('r-warn').hidden = !element('r-warn').textContent
}

const showJob = () =>
  show(job({ norm: valueOf('j-norm'), coefficient: valueOf('j-coef'), rate: valueOf('j-rate'), mode: valueOf('j-mode'), master: valueOf('j-master') }))

function show(results: Record<string, string>) {
  for (const [id, text] of Object.entries(results)) {
    const place = element(id)
    // Screen readers read out what is written anew, even where it says the same.
    if (place.textContent !== text) place.textContent = text
  }
}

element('calc-rate').addEventListener('input', showRate)
element('j-mode').addEventListener('change', () => {
  ;(element('j-master') as HTMLInputElement).value = String(usualMasterFigures[valueOf('j-mode') as PayMode])
})
for (const event of ['input', 'change']) element('calc-job').addEventListener(event, showJob)
// Browsers fill in again what stood here before a reload.
showRate()
showJob()
