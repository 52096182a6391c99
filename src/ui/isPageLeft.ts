/** Another page has been opened, and takes the place of this one as soon as its code is there. */
export const isPageLeft = () => document.querySelector('main[inert]') !== null
