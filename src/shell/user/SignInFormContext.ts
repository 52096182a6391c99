import { createContext, type ReactNode } from 'react'

/** Draws the form of the sign-in page, which the route table lends to the shell. */
export const SignInFormContext = createContext<(onSignedIn: () => void) => ReactNode>(() => null)
