import { loadCounter } from '../../analytics/loadCounter'
import { velkoraIsAuthed } from '../../core/velkoraIsAuthed'

// Becomes /blog/_shared.js, which runs on the static pages once they are read: nothing of the application may come with it.

if (velkoraIsAuthed()) leadBackToApplication()
else if (!window.Capacitor?.isNativePlatform()) loadCounter()

function leadBackToApplication() {
  const invitation = document.querySelector<HTMLAnchorElement>('.site-header__cta')
  if (invitation) {
    invitation.textContent = 'Перейти в кабинет'
    invitation.href = '/'
  }
  document.querySelector('.site-nav__link[href="/login"]')?.remove()
}
