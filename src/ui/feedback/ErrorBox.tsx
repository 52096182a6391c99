import type { ReactNode } from 'react'
import { Notice } from './Notice'

export const ErrorBox = (props: { className?: string; children: ReactNode }) => <Notice tone="error" {...props} />
