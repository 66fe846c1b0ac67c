import type { App } from '@core/services/app';
import { useService } from '@core/services/use-service';
import type { Flow } from '@core/tasks/run';
import { validates } from '@core/validation/validates';
import { type Validations, validations } from '@core/validation/validations';
import { useViewState } from '@core/views/use-view-state';
import { saveValidValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import { addDays } from '@lib/dates/day';
import { formatDay } from '@lib/dates/format-in-zone';
import { sortBy } from '@lib/lists/sort-by';
import { FlashMessages } from '@platform/flash/flash-messages';
import type { CostIndex } from '@records/rates/cost-index';
import type { CostIndexEntry } from '@records/rates/cost-index-entry';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { DateInput } from '@ui/dates/date-input';
import { draftOf } from '@ui/forms/draft';
import { FormDialog } from '@ui/forms/form-dialog';
import { FormGrid } from '@ui/forms/form-section';
import { RivalCheck } from '@ui/forms/rival-check';
import { useForm } from '@ui/forms/use-form';
import { TextInput } from '@ui/inputs/text-input';
import { observer } from 'mobx-react-lite';

interface Props {
  costIndex: CostIndex;
  entry?: CostIndexEntry;
  afterSave: () => void;
  onClose: () => void;
}

/** Returns the day after the last entry ends, or today. */
function nextStartOn({ entries }: CostIndex, app: App): string {
  const lastEndOn = sortBy(entries, 'endOn').at(-1)?.endOn;

  return lastEndOn ? addDays(lastEndOn, 1) : app.use(NavHierarchy).today;
}

class EntryDraft extends draftOf('cost-index-entry', ['value', 'startOn', 'endOn'], {
  from: ({ entry }: Props) => entry,
  defaults: ({ costIndex }, app) => ({ startOn: nextStartOn(costIndex, app) }),
}) {
  readonly isNew = !this.props.entry;

  readonly validations: Validations = validations(this, () => ({
    value: validates.presence({ message: 'Value cannot be blank' }),
    startOn: validates.presence({ message: 'Start date cannot be blank' }),
    endOn: [
      validates.presence({ message: 'End date cannot be blank' }),
      validates.inline(
        () =>
          !this.endOn || this.endOn >= (this.startOn ?? '') || 'End date must be greater than the start date',
      ),
    ],
  }));

  readonly setStartOn = (day: string | null): void => {
    this.startOn = day || nextStartOn(this.props.costIndex, this.app);
  };

  /** Asks before an index gets two values for one day, because that is usually a mistake. */
  private readonly rivals = new RivalCheck();

  *save(): Flow {
    yield* this.rivals.run(
      () => this.loadOverlapping(),
      ([rival]) =>
        `${formatDay(rival?.startOn)} to ${formatDay(rival?.endOn)} already has the value ${rival?.value ?? ''}. Save again to have both on the same days.`,
    );

    const entry =
      this.props.entry ??
      this.use(Store).create('cost-index-entry', { costIndexId: this.props.costIndex.id });

    yield* saveValidValues(entry, this.changesTo(entry));
  }

  private *loadOverlapping(): Flow<readonly CostIndexEntry[]> {
    const { costIndex, entry: own } = this.props;
    yield* costIndex.reload({ include: 'entries' });

    return costIndex.entries.filter(
      (entry) =>
        entry !== own &&
        (entry.startOn ?? '') <= (this.endOn ?? '') &&
        (this.startOn ?? '') <= (entry.endOn ?? ''),
    );
  }
}

export const CostIndexEntryDialog = observer(function CostIndexEntryDialog(props: Props) {
  const flashMessages = useService(FlashMessages);
  const draft = useViewState(EntryDraft, props);
  const form = useForm({
    model: draft,
    afterSubmit() {
      props.afterSave();
      props.onClose();
      flashMessages.success('Entry saved successfully');
    },
  });

  return (
    <FormDialog form={form} title={props.entry ? 'Edit Entry' : 'New Entry'} onClose={props.onClose}>
      <TextInput {...form.field('value')} takesFocus />
      <FormGrid>
        <DateInput
          {...form.field('startOn', { label: 'Start date' })}
          isClearable
          onChange={draft.setStartOn}
        />
        <DateInput {...form.field('endOn', { label: 'End date' })} />
      </FormGrid>
    </FormDialog>
  );
});
