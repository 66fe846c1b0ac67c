import { completeHref } from '@lib/links/safe-href';
import { FormDialog } from '@ui/forms/form-dialog';
import { useForm } from '@ui/forms/use-form';
import { useFormValues } from '@ui/forms/use-form-values';
import { TextInput } from '@ui/inputs/text-input';
import { observer } from 'mobx-react-lite';
import { addressRules } from './address-rules';

interface Props {
  initialLinkText?: string;
  onSubmit: (linkText: string, linkHref: string) => void;
  onClose: () => void;
}

export const InsertLinkDialog = observer(function InsertLinkDialog({
  initialLinkText = '',
  onSubmit,
  onClose,
}: Props) {
  const form = useForm({
    model: useFormValues({ linkText: initialLinkText, linkHref: '' }),
    rules: ({ linkHref }) => ({ linkHref: addressRules(linkHref) }),
    submit: ({ linkText, linkHref }) => onSubmit(linkText || linkHref, completeHref(linkHref) ?? ''),
    afterSubmit: onClose,
  });

  return (
    <FormDialog form={form} title="Insert Link" size="sm" submitLabel="Insert" onClose={onClose}>
      <TextInput {...form.field('linkHref', { label: 'Address' })} takesFocus placeholder="example.com" />
      <TextInput {...form.field('linkText', { label: 'Text' })} />
    </FormDialog>
  );
});
