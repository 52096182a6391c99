/** What tasks for the developers and support messages may carry. */
export const attachmentExtensions = [
  'png', 'jpg', 'jpeg', 'gif', 'webp', 'heic', 'heif', 'pdf', 'doc', 'docx', 'xls', 'xlsx', 'ppt', 'pptx',
  'odt', 'ods', 'odp', 'zip', 'rar', '7z', 'mp4', 'mov', 'm4v', 'webm', 'txt', 'log', 'csv', 'json',
]
/** The same, as a file chooser takes it. */
export const attachmentAccept = attachmentExtensions.map((extension) => `.${extension}`).join(',')
export const imageAccept = 'image/png,image/jpeg,image/gif,image/webp,image/heic,image/heif'
