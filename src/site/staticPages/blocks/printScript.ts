// Becomes the script of the order form, whose button needs it and has its place kept.

const button = document.querySelector<HTMLButtonElement>('[data-print]')
if (button) {
  button.classList.remove('invisible')
  button.addEventListener('click', () => window.print())
}
