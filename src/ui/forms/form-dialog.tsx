import { FieldLayout } from '@ui/inputs/field';
import { Dialog } from '@ui/overlays/dialog';
import { observer } from 'mobx-react-lite';
import type { ComponentProps, ReactNode } from 'react';
import { Form } from './form';
import { FormButtons, type FormButtonsProps } from './form-buttons';

type DialogLook = Pick<ComponentProps<typeof Dialog>, 'title' | 'description' | 'size'>;

interface Props extends DialogLook, Omit<FormButtonsProps, 'onCancel'> {
  /** Called when the user gives up. To close the dialog after a save, use the form's `afterSubmit`. */
  onClose: () => void;
  errorHeading?: string;
  children: ReactNode;
}

/** A form in a dialog. Render it only while it should be open. It cannot be closed while it is being submitted. */
export const FormDialog = observer(function FormDialog({
  title,
  description,
  size,
  onClose,
  errorHeading,
  children,
  ...buttons
}: Props) {
  const { form } = buttons;

  function dismiss() {
    form.discard();
    onClose();
  }

  return (
    <Dialog
      {...{ title, description, size }}
      staysOpen={form.isSubmitting}
      onClose={dismiss}
      actions={<FormButtons {...buttons} onCancel={onClose} />}
    >
      <Form form={form} errorHeading={errorHeading} footer={null}>
        {/* The dialog may open from a row of fields, but its own fields are stacked. */}
        <FieldLayout value="stacked">{children}</FieldLayout>
      </Form>
    </Dialog>
  );
});
