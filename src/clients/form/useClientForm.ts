import { useEffect, useRef, useState } from 'react'
import type { ClientBody } from '../../../records/clients'
import type { Outcome } from '../../core/outcomeOf'
import { type ClientFormSet, toClientPayload, validateClientForm } from './clientForm'

/** What is typed into the client's forms, and its way to the server. */
export function useClientForm(initial: ClientFormSet) {
  const [form, setForm] = useState(initial)
  /** How often the chosen type has been checked: from the first time on, required fields that are empty are marked. */
  const [checks, setChecks] = useState(0)
  const [saving, setSaving] = useState(false)
  const [error, setError] = useState('')
  /** Belongs to the form that holds the fields. */
  const formElement = useRef<HTMLFormElement>(null)

  useEffect(() => {
    // In a long form the gap may be far above the button.
    if (checks > 0) formElement.current?.querySelector<HTMLElement>('[aria-invalid=true]')?.focus()
  }, [checks])

  function chooseType(activeType: ClientFormSet['activeType']) {
    setForm({ ...form, activeType })
    setChecks(0)
  }

  /** Whether the form can be sent; if not, it shows why. */
  function check(): boolean {
    setChecks(checks + 1)
    setError('')
    return validateClientForm(form)
  }

  /** Gives back what the server replied: nothing after a failure, which the form shows, or when the user has left the form. */
  async function send<Content>(request: (client: ClientBody) => Promise<Outcome<Content>>): Promise<Content | null> {
    setSaving(true)
    const { content, error: failure } = await request(toClientPayload(form))
    setSaving(false)
    setError(failure)
    return formElement.current && content
  }

  return { form, setForm, chooseType, showInvalid: checks > 0, check, send, saving, error, formElement }
}

export type ClientForm = ReturnType<typeof useClientForm>
