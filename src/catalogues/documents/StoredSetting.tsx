import type { ReactNode } from 'react'
import type { ApiResponse } from '../../../records/api'
import { type DocumentSettings, type DocumentTemplateContent, type DocumentType, type ExecutorRequisites, readSettingTexts } from '../../../records/documentSettings'
import { apiClient } from '../../core/requests'
import { useLoaded } from '../../core/useLoaded'
import { useAccountPath } from '../../shell/useAccountPath'
import { LoadedContent } from '../../ui/feedback/LoadedContent'

type Content = ExecutorRequisites | DocumentTemplateContent
type Texts<Setting extends Content> = { [Key in keyof Setting]?: string }

export interface SettingRequests<Setting extends Content> {
  read: () => Promise<ApiResponse<Texts<Setting>>>
  store: (setting: Setting) => Promise<ApiResponse<Texts<Setting>>>
}

interface StoredSettingProps<Setting extends Content> {
  type: DocumentType
  failureText: string
  /** The setting's editor. Until it is known what is stored, there is nothing to save over it. */
  children: (stored: Texts<Setting>, requests: SettingRequests<Setting>) => ReactNode
}

/** One of the settings that the shop keeps for its documents. */
export function StoredSetting<Setting extends Content>({ type, failureText, children }: StoredSettingProps<Setting>) {
  const path = `${useAccountPath()}/auto-service-document-settings`
  const read = () => readTexts<Setting>(apiClient.get(`${path}/${type}`))
  const store = (content: Setting) => readTexts<Setting>(apiClient.put(path, { DocumentType: type, Content: JSON.stringify(content) }))
  const setting = useLoaded(`${path}/${type}`, failureText, { read })
  return <LoadedContent of={setting}>{(stored) => children(stored, { read, store })}</LoadedContent>
}

/** A setting that the shop has never stored has no texts. */
async function readTexts<Setting extends Content>(request: Promise<ApiResponse<DocumentSettings>>): Promise<ApiResponse<Texts<Setting>>> {
  const reply = await request
  return { ...reply, Content: readSettingTexts<Setting>(reply.Content?.Content) }
}
