import { translate } from '../../i18n/translate'
import { Button } from '../buttons/Button'
import { announce } from '../announce'
import { Form, type FormProps } from '../forms/Form'
import { SubmitButton, type SubmitButtonProps } from '../forms/SubmitButton'
import { DialogButtons, Modal, type ModalSize } from './Modal'

type ButtonProps = Pick<SubmitButtonProps, 'submitLabel' | 'busyLabel' | 'disabled' | 'telemetryId'>

interface FormDialogProps<Content> extends Omit<FormProps<Content>, 'onDone' | 'endedBy'>, ButtonProps {
  title: string
  size?: ModalSize
  /** The form is done with, or given up. */
  onClose: () => void
}

/** A dialog that asks for something and stores it. It is there only while it is open: each opening begins anew. */
export function FormDialog<Content>({
  title,
  size,
  onClose,
  submitLabel = translate('Сохранить'),
  busyLabel,
  disabled,
  telemetryId,
  children,
  ...form
}: FormDialogProps<Content>) {
  function close() {
    announce(translate('Сохранено'))
    onClose()
  }

  return (
    <Modal open onClose={onClose} title={title} size={size}>
      <Form onDone={close} endedBy={{ button: submitLabel, cancel: translate('Отмена') }} {...form}>
        {children}
        <DialogButtons>
          <Button variant="ghost" onClick={onClose}>
            {translate('Отмена')}
          </Button>
          <SubmitButton submitLabel={submitLabel} busyLabel={busyLabel} disabled={disabled} telemetryId={telemetryId} />
        </DialogButtons>
      </Form>
    </Modal>
  )
}
