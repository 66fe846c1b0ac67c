import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import type { Query } from '@data/server/query';
import { formatKey } from '@lib/labels/key-labels';
import { useAutosaveField } from '@ui/inline-editors/use-autosave-field';
import { Switch } from '@ui/inputs/switch';
import { loadingProps } from '@ui/selects/loading-props';
import { idOptions } from '@ui/selects/option';
import { Select } from '@ui/selects/select';
import { observer } from 'mobx-react-lite';
import { AdminOptions } from './admin-options';
import { MOTIVATIONS } from './motivations';

export type TriagedQuestion = RecordOf<'question'> | RecordOf<'triage-management-system.question'>;

interface Props {
  question: TriagedQuestion;
  /** The query that is sent with each save. */
  query?: Query;
}

const MOTIVATION_OPTIONS = Object.entries(MOTIVATIONS).map(([value]) => ({ value, label: formatKey(value) }));

export const MotivationSelect = observer(function MotivationSelect({ question, query }: Props) {
  const field = useAutosaveField(question, 'motivation', { query });

  const guess = 'motivationGuess' in question ? question.motivationGuess : null;

  return (
    <Select
      {...field}
      options={MOTIVATION_OPTIONS}
      selectedLabel={formatKey(question.motivation)}
      blankLabel={guess ? `${formatKey(guess)}?` : undefined}
    />
  );
});

/** The fields of a question that administrators set, such as its status. */
export const TriageControls = observer(function TriageControls({ question, query }: Props) {
  const admins = useService(AdminOptions).all;

  return (
    <>
      <Select
        {...useAutosaveField(question, 'assignedToId', { label: 'Assigned to', query })}
        {...loadingProps(admins)}
        isClearable
        blankLabel="Nobody"
        options={idOptions(admins.value ?? [], 'name')}
        selectedLabel={question.assignedTo?.name}
      />
      <Switch {...useAutosaveField(question, 'isTriaged', { label: 'Triaged', query })} />
    </>
  );
});
