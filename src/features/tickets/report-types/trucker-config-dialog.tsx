import { useService } from '@core/services/use-service';
import { useViewState } from '@core/views/use-view-state';
import { Store } from '@data/store/store';
import type { TruckerConfig } from '@records/ticket-imports/truckers-config';
import { Btn } from '@ui/buttons/btn';
import type { FormController } from '@ui/forms/form-controller';
import { FormDialog } from '@ui/forms/form-dialog';
import { FormGrid, FormSection } from '@ui/forms/form-section';
import { useForm } from '@ui/forms/use-form';
import { TextInput } from '@ui/inputs/text-input';
import { RecordSelect } from '@ui/selects/record-select';
import { useServerSearch } from '@ui/selects/use-server-search';
import { observer } from 'mobx-react-lite';
import {
  type NamedTrucker,
  type PatternDraft,
  type TicketReportType,
  TruckerConfigDraft,
  truckerNameOf,
} from './trucker-config-draft';

const MOST_OFFERED = 5;

interface Props {
  type: TicketReportType;
  brokerId: string;
  config?: TruckerConfig;
  onClose: () => void;
}

interface PatternProps {
  form: FormController<TruckerConfigDraft>;
  pattern: PatternDraft;
}

export const TruckerConfigDialog = observer(function TruckerConfigDialog(props: Props) {
  const { type, brokerId, config, onClose } = props;
  const store = useService(Store);
  const draft = useViewState(TruckerConfigDraft, { type, config });
  const form = useForm({ model: draft, isNew: !config, afterSubmit: onClose });
  const truckers = useServerSearch(
    (q) =>
      store.query('trucker', {
        filter: { broker: brokerId, q },
        page: { limit: MOST_OFFERED },
        sort: 'company-name',
      }),
    { loadsAll: false, debounce: 500 },
  );

  return (
    <FormDialog
      form={form}
      title={config ? truckerNameOf(store.app, config) : 'New Trucker'}
      description="How this trucker's vehicles are recognised in the reports"
      onClose={onClose}
    >
      <RecordSelect<NamedTrucker>
        {...form.field('trucker')}
        {...truckers}
        labelOf="companyName"
        showResultCount={truckers.records.length < MOST_OFFERED}
      />
      {draft.patterns.map((pattern) => (
        <PatternFields key={pattern.key} form={form} pattern={pattern} />
      ))}
      <Btn icon="plus" size="sm" className="justify-self-start" onClick={() => draft.addPattern()}>
        Add Pattern
      </Btn>
    </FormDialog>
  );
});

const PatternFields = observer(function PatternFields({ form, pattern }: PatternProps) {
  const { vehicle, problem } = pattern.apply(pattern.testInput);
  const isTesting = pattern.testInput !== '';

  return (
    <FormSection title={pattern.name || 'New pattern'}>
      <FormGrid>
        <TextInput {...form.fieldOf(pattern, 'name')} />
        <TextInput {...form.fieldOf(pattern, 'pattern')} hint="A regular expression, such as ^T(\d+)$" />
        <TextInput
          {...form.fieldOf(pattern, 'normalization', { label: 'Becomes' })}
          hint="$1 stands for the first part in brackets"
        />
        <TextInput
          label="Try a vehicle number"
          value={pattern.testInput}
          onChange={(text) => (pattern.testInput = text)}
          error={isTesting ? problem : undefined}
          hint={
            isTesting && !problem
              ? vehicle === undefined
                ? 'The pattern does not match it'
                : `Becomes "${vehicle}"`
              : undefined
          }
        />
      </FormGrid>

      {pattern.examples.map((example, index) => (
        <div key={example.key} className="grid grid-cols-[1fr_1fr_auto] items-end gap-2">
          <TextInput
            label={`Example ${index + 1}`}
            value={example.input}
            onChange={(text) => (example.input = text)}
          />
          <TextInput
            label={example.isValid ? 'Becomes (correct)' : 'Should become'}
            value={example.output}
            onChange={(text) => (example.output = text)}
          />
          <Btn icon="trash-alt" variant="ghost" onClick={() => pattern.removeExample(example)}>
            <span className="sr-only">Remove example {index + 1}</span>
          </Btn>
        </div>
      ))}
      <div className="flex gap-2">
        <Btn size="sm" onClick={() => pattern.addExample()}>
          Add Example
        </Btn>
        <Btn size="sm" variant="ghost" onClick={() => form.model.removePattern(pattern)}>
          Remove Pattern
        </Btn>
      </div>
    </FormSection>
  );
});
