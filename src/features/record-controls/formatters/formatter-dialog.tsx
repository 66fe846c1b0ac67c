import { useViewState } from '@core/views/use-view-state';
import { Btn } from '@ui/buttons/btn';
import { FormDialog } from '@ui/forms/form-dialog';
import { useForm } from '@ui/forms/use-form';
import { SegmentedInput } from '@ui/inputs/segmented-input';
import { Switch } from '@ui/inputs/switch';
import { TextInput } from '@ui/inputs/text-input';
import { LoadingBar } from '@ui/loading/loading-bar';
import { onDemand } from '@ui/loading/on-demand';
import { keyOptions } from '@ui/selects/option';
import { observer } from 'mobx-react-lite';
import { type FormatterFormProps, OrganizationFormatterForm } from './organization-formatter-form';
import type { Formatter } from './use-formatters';

const CodeEditor = onDemand(
  async () => (await import('@ui/code-editor/code-editor')).CodeEditor,
  <LoadingBar className="h-80 w-full" />,
);

const STATUSES = keyOptions(['active', 'inactive']);

interface Props extends FormatterFormProps {
  onSaved: (formatter: Formatter) => void;
  onClose: () => void;
}

export const FormatterDialog = observer(function FormatterDialog({ onSaved, onClose, ...props }: Props) {
  const model = useViewState(OrganizationFormatterForm, props);
  const form = useForm({ model, submit: () => model.save(), afterSubmit: (_, saved) => onSaved(saved) });

  return (
    <FormDialog
      form={form}
      title={model.isNew ? 'New Formatter' : 'Edit Formatter'}
      size="lg"
      onClose={onClose}
    >
      <div className="grid grid-cols-1 items-start gap-4 sm:grid-cols-[1fr_auto]">
        <TextInput {...form.field('description')} takesFocus={model.isNew} />
        <SegmentedInput {...form.field('status')} options={STATUSES} />
      </div>

      <CodeEditor
        {...form.field('formatterFunction', { label: 'Function' })}
        hint="The server calls format with the export’s line items, and saves data.file_body as the file."
      />

      <div className="flex flex-wrap items-center justify-between gap-4">
        <Switch {...form.field('isLibrary', { label: 'Library, shared by other formatters' })} />
        <Btn
          size="sm"
          icon="magic"
          isPending={model.beautifyCodeTask.isRunning}
          onClick={model.beautifyCodeTask.start}
        >
          Beautify
        </Btn>
      </div>
    </FormDialog>
  );
});
