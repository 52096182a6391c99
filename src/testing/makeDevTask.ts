import { type DevTask, DevTaskStatus } from '../../records/devTasks'

/** For tests: a task, as the back end describes it. */
export const makeDevTask = (known: Partial<DevTask> = {}): DevTask => ({
  Id: 'task-1',
  Title: 'Печать этикеток',
  Description: '',
  Status: DevTaskStatus.New,
  RejectionComment: null,
  AdminNotes: null,
  UserEmail: 'anna@example.com',
  AccountName: 'Гараж на Лесной',
  CreatedAt: '2027-01-01T09:00:00.000Z',
  CompletedAt: null,
  HasAttachment: false,
  AttachmentName: null,
  ...known,
})
