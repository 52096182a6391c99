import type { ComponentType } from 'react'
import { AllDownloads, AndroidDownload, IphoneDownload, MacDownload, WindowsDownload } from './DownloadButtons'
import { JobCalculator, RateCalculator } from './NormHourCalculator'
import { PostList, TopicList } from './PostList'
import { WorkOrderForm } from './WorkOrderForm'

/** What Markdown can't say: a text names the block in a paragraph of its own. */
export const blocks: Record<string, ComponentType> = {
  '{rateCalculator}': RateCalculator,
  '{jobCalculator}': JobCalculator,
  '{downloads}': AllDownloads,
  '{windowsDownload}': WindowsDownload,
  '{macDownload}': MacDownload,
  '{androidDownload}': AndroidDownload,
  '{iphoneDownload}': IphoneDownload,
  '{workOrderForm}': WorkOrderForm,
  '{posts}': PostList,
  '{topics}': TopicList,
}
