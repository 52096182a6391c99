import { screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { emulatePhone } from '../../testing/emulatePhone'
import { openGuestPage } from '../../testing/openGuestPage'
import { provideCaptcha } from '../../testing/provideCaptcha'
import { RegisterPage } from './RegisterPage'

let siteKey: string | null
/** What the back end answers to a registration; a failure stands for a lost connection. */
let reply: object | Error
const registrations: object[] = []

beforeEach(() => {
  siteKey = null
  reply = {}
  registrations.length = 0
  vi.stubGlobal('fetch', async (path: string, { body }: RequestInit) => {
    if (path === '/api/auth/captcha-config') return Response.json({ Content: { SiteKey: siteKey } })
    registrations.push(JSON.parse(String(body)) as object)
    if (reply instanceof Error) throw reply
    return Response.json(reply)
  })
})

afterEach(() => vi.unstubAllGlobals())

const open = () => openGuestPage('/register', { '/register': <RegisterPage />, '/login': 'Вход' })
const registerButton = () => screen.getByRole<HTMLButtonElement>('button', { name: 'Зарегистрироваться' })
/** A pressed button keeps the focus, and only says that it can't be used. */
const isBarred = () => registerButton().matches(':disabled, [aria-disabled=true]')
const isReady = () => vi.waitFor(() => expect(isBarred()).toBe(false))

it('sends what was typed as it was typed, and leaves all judgement to the back end', async () => {
  open()
  await isReady()
  reply = { Errors: ['Укажите email', 'Укажите ваше имя'] }
  await userEvent.click(registerButton())
  expect((await screen.findByRole('alert')).textContent).toBe('Укажите email, Укажите ваше имя')
  expect(registrations).toEqual([{ AccountName: '', Email: '', FirstName: '', LastName: '', Phone: '', Password: '' }])

  await userEvent.type(screen.getByLabelText(/^Название/), ' Гараж ')
  await userEvent.type(screen.getByLabelText(/^Email/), 'anna@example.com')
  await userEvent.type(screen.getByLabelText(/^Пароль/), ' secret ')
  reply = new TypeError('Failed to fetch')
  await userEvent.click(registerButton())
  expect((await screen.findByRole('alert')).textContent).toBe('Нет связи с сервером. Проверьте интернет и попробуйте ещё раз.')

  reply = {}
  await userEvent.click(registerButton())
  expect(await screen.findByRole('heading', { name: 'Проверьте почту' })).toBeTruthy()
  expect(screen.getByText('anna@example.com')).toBeTruthy()
  expect(registrations[2]).toMatchObject({ AccountName: ' Гараж ', Email: 'anna@example.com', Password: ' secret ' })
})

it('asks for a fresh captcha after every refusal', async () => {
  siteKey = 'site-key'
  const captcha = provideCaptcha()
  open()
  await vi.waitFor(() => expect(captcha.render).toHaveBeenCalledOnce())
  expect(isBarred()).toBe(true)
  captcha.solve('solved')

  reply = { Errors: ['Укажите email'] }
  await userEvent.click(registerButton())
  expect(registrations[0]).toMatchObject({ CaptchaToken: 'solved' })
  await vi.waitFor(() => expect(captcha.render).toHaveBeenCalledTimes(2))
  expect(isBarred()).toBe(true)
  captcha.solve('')
  expect(isBarred()).toBe(true)
  captcha.solve('solved again')
  expect(isBarred()).toBe(false)
})

it('passes on what a machine has written into the field that people never see', async () => {
  open()
  await isReady()
  expect(screen.queryByRole('textbox', { name: 'Website' })).toBeNull()
  document.querySelector<HTMLInputElement>('[name=website]')!.value = 'https://spam.example'
  await userEvent.click(registerButton())
  expect(registrations).toMatchObject([{ Website: 'https://spam.example' }])
})

it('sends the users of an iPhone to the website', () => {
  emulatePhone('ios')
  open()
  expect(screen.getByRole('heading', { name: 'На сайте' })).toBeTruthy()
  expect(screen.getByRole('link', { name: 'korvalis.example' }).getAttribute('href')).toBe('https://korvalis.example')
  expect(screen.queryByRole('button', { name: 'Зарегистрироваться' })).toBeNull()
})
