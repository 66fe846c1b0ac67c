import { tracked } from '@core/reactive/tracked';
import { useService } from '@core/services/use-service';
import type { Flow, Run } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { useViewState } from '@core/views/use-view-state';
import { ViewState } from '@core/views/view-state';
import { QueryAll } from '@data/loading/query-all';
import { UserPicker } from '@features/record-controls/pickers/people-pickers';
import { without } from '@lib/lists/membership';
import { uniq } from '@lib/lists/uniq';
import { joinPresent } from '@lib/text/join';
import type { Maybe } from '@lib/values/presence';
import type { CostCode } from '@records/cost-codes/cost-code';
import type { ShiftScope } from '@records/shift-scopes/shift-scope';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { Btn } from '@ui/buttons/btn';
import { EntriesContext } from '@ui/inputs/entries';
import type { InputProps } from '@ui/inputs/input-props';
import { TextInput } from '@ui/inputs/text-input';
import { RecordSelect } from '@ui/selects/record-select';
import { useServerSearch } from '@ui/selects/use-server-search';
import { observer } from 'mobx-react-lite';
import { use, useLayoutEffect } from 'react';
import { SCOPED_SHIFT_INCLUDES } from './shift-scope-rows';
import { useRecordsById } from './use-records-by-id';

type Props = InputProps<readonly string[], string[]>;

const COST_CODE_SEARCH = { minLength: 1, loadsAll: false, debounce: 500 };

/** Searches the cost codes of the customer in view, or else those of the branch. */
export const ScopeCostCodesPicker = observer(function ScopeCostCodesPicker(props: Props) {
  const ids = props.value ?? [];
  const queryAll = useService(QueryAll);
  const { customerId, branchId } = useService(NavHierarchy);
  const chosen = useRecordsById('cost-code', ids);
  const { records, ...search } = useServerSearch(
    (q) =>
      queryAll.perform('cost-code', {
        filter: { q, ...(customerId ? { customer: customerId } : { broker: branchId }) },
        include: 'customer',
      }),
    COST_CODE_SEARCH,
  );

  return (
    <div className="grid grid-cols-1 gap-2">
      <RecordSelect<CostCode>
        {...search}
        label={props.label}
        blankLabel="Search cost codes"
        isDisabled={props.isDisabled}
        records={records.filter(({ id }) => !ids.includes(id))}
        labelOf="label"
        descriptionOf={(code) => code.customer?.companyName}
        value={null}
        onChange={({ id }: CostCode) => {
          props.onChange(uniq([...ids, id]));
          search.onSearch('');
        }}
      />
      <ChosenIds {...props} labelOf={(id) => chosen.value?.find((code) => code.id === id)?.label} />
    </div>
  );
});

interface ShiftsPickerProps extends Props {
  /** The tenders to which the scope applies. */
  tenderType: ShiftScope['tenderType'];
  /** Called with each running search for a shift, so that the form waits for it before a save. */
  onLookUp: (search: Run<unknown>) => void;
}

const NOT_ADDED = 'Add this shift, or clear the field';

class ShiftLookUp extends ViewState<ShiftsPickerProps> {
  @tracked accessor text = '';
  @tracked accessor problem: string | undefined;

  readonly type = (text: string): void => {
    this.text = text;
    this.problem = undefined;
  };

  readonly showNotAdded = (): void => {
    this.problem ??= NOT_ADDED;
  };

  readonly add = (): void => {
    this.addTask.start();
    if (this.addTask.last) this.props.onLookUp(this.addTask.last);
  };

  readonly addTask = task(this, { policy: 'drop' }, function* (): Flow {
    const { text } = this;
    const typed = text.trim();
    if (!typed) return;

    const isNumber = /^\d+$/.test(typed);
    const id = isNumber ? yield* this.find(String(Number(typed))) : undefined;
    const problem = isNumber ? 'No shift has this number' : 'Enter the number of one shift';

    // The user may have typed more, or removed a shift, while the server was searching.
    if (this.text === text) {
      this.problem = id ? undefined : problem;
      if (id) this.text = '';
    }
    if (id) this.props.onChange(uniq([...(this.props.value ?? []), id]));
  });

  /**
   * Returns the shift's id in the scope's tenders. A shift has one number in the customer's tender and another in the trucker's, and
   * users know only one of them. With the other one, a rate would never apply.
   */
  private *find(id: string): Flow<string | undefined> {
    const { value, tenderType } = this.props;
    if (value?.includes(id)) return id;

    const query = { filter: { id }, include: SCOPED_SHIFT_INCLUDES };
    const [shift] = yield* this.use(QueryAll).perform('tender-job-schedule-shift', query);
    if (!shift?.tenderType || !tenderType || shift.tenderType === tenderType) return shift?.id;

    const accepted = shift.isBrokerShift
      ? shift.jobScheduleShift?.load('acceptedCustomerTenderJobScheduleShift')
      : shift.load('acceptedBrokerTenderJobScheduleShift');
    return (accepted && (yield* accepted))?.id ?? id;
  }
}

/** Adds shifts by their numbers, once the server has found them. */
export const ScopeShiftsPicker = observer(function ScopeShiftsPicker(props: ShiftsPickerProps) {
  const chosen = useRecordsById('tender-job-schedule-shift', props.value ?? [], {
    include: SCOPED_SHIFT_INCLUDES,
  });
  const { label } = props;
  const lookUp = useViewState(ShiftLookUp, props);
  const entries = use(EntriesContext);
  const { showNotAdded } = lookUp;
  const isNotAdded = !!lookUp.text.trim() && !lookUp.addTask.isRunning;

  // Blocks saving while a number is typed but not added. A rate without its shift would apply to every shift.
  useLayoutEffect(
    () =>
      isNotAdded
        ? entries?.hold({ attribute: label, label, message: NOT_ADDED, showError: showNotAdded })
        : undefined,
    [entries, isNotAdded, label, showNotAdded],
  );

  return (
    <div className="grid grid-cols-1 justify-items-start gap-2">
      <TextInput
        label={props.label}
        className="w-full"
        placeholder="Shift number"
        isDisabled={props.isDisabled}
        value={lookUp.text}
        error={lookUp.problem}
        onChange={lookUp.type}
        input={{
          onKeyDownCapture(event) {
            if (event.key !== 'Enter') return;

            event.preventDefault();
            lookUp.add();
          },
        }}
      />
      <Btn size="sm" icon="plus" isPending={lookUp.addTask.isRunning} onClick={lookUp.add}>
        Add Shift
      </Btn>
      <ChosenIds
        {...props}
        labelOf={(id) =>
          joinPresent(
            [`#${id}`, chosen.value?.find((shift) => shift.id === id)?.jobProductionPlan?.jobName],
            ' ',
          )
        }
      />
    </div>
  );
});

export const ScopeDriversPicker = observer(function ScopeDriversPicker(props: Props) {
  const chosen = useRecordsById('user', props.value ?? []);

  return (
    <UserPicker {...props} isMultiple isDisabled={props.isDisabled || (!chosen.value && chosen.isLoading)} />
  );
});

const ChosenIds = observer(function ChosenIds(props: Props & { labelOf: (id: string) => Maybe<string> }) {
  return (
    <div className="flex max-w-full flex-wrap gap-1.5 empty:hidden">
      {props.value?.map((id) => {
        const label = props.labelOf(id) ?? `#${id}`;

        return (
          <Btn
            key={id}
            size="sm"
            variant="soft"
            iconEnd="times"
            className="max-w-full"
            aria-label={`Remove ${label}`}
            isDisabled={props.isDisabled}
            onClick={() => props.onChange(without(props.value, id))}
          >
            {label}
          </Btn>
        );
      })}
    </div>
  );
});
