import { tracked } from '@core/reactive/tracked';
import { Router } from '@core/router/router';
import { useService } from '@core/services/use-service';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { sleep } from '@core/tasks/waits';
import { useViewState } from '@core/views/use-view-state';
import { ViewState } from '@core/views/view-state';
import { QueryAll } from '@data/loading/query-all';
import { Store } from '@data/store/store';
import { formatJobName } from '@lib/labels/job-labels';
import { idFromUrl } from '@lib/links/id-from-url';
import { FlashMessages } from '@platform/flash/flash-messages';
import { useFormatWhen } from '@platform/time/use-format-date-time';
import type { UserSourcedPlan } from '@records/user-sourced-tickets/user-sourced-haul';
import { ServerErrors } from '@ui/errors/server-errors';
import { TextInput } from '@ui/inputs/text-input';
import { Select } from '@ui/selects/select';
import { observer } from 'mobx-react-lite';

const TYPE = 'user-sourced-material-transaction.job-production-plan';
const TYPING_PAUSE = 1000;

interface Props {
  /** The branch and the organization in view, as a filter. */
  scope: Record<string, string>;
  value: string;
  onChange: (id: string) => void;
}

class PlanFinder extends ViewState<Props> {
  @tracked accessor jobNameOrNumber = '';
  @tracked accessor jobIdOrUrl = '';
  @tracked accessor plans: readonly UserSourcedPlan[] = [];

  readonly searchTask = task(
    this,
    { policy: 'restartable', captureErrors: true },
    function* (by: 'name' | 'id', text: string): Flow {
      this.jobNameOrNumber = by === 'name' ? text : '';
      this.jobIdOrUrl = by === 'id' ? text : '';
      if (text.trim().length < (by === 'name' ? 3 : 4)) return;

      const filter = by === 'name' ? { q: text } : { id: yield* this.readId(text.trim()) };
      yield* sleep(TYPING_PAUSE);
      if (filter.id === null) return;

      this.plans = yield* this.use(QueryAll).perform(TYPE, { filter: { ...this.props.scope, ...filter } });
    },
  );

  /** Returns the plan's id from a number or a link. It does not open the link. */
  private *readId(text: string): Flow<number | null> {
    if (/^(\d+$|https?:\/\/)/i.test(text))
      return idFromUrl(text, 'job_production_plan', (path) => this.use(Router).tree.recognize(path));

    yield* sleep(2 * TYPING_PAUSE);
    this.jobIdOrUrl = '';
    this.use(FlashMessages).warning('not a valid url or id');
    return null;
  }
}

/** Finds a plan by its name or number, by its id, or by a link to one of its screens. */
export const PlanSearch = observer(function PlanSearch(props: Props) {
  const { value, onChange } = props;
  const formatWhen = useFormatWhen();
  const { jobNameOrNumber, jobIdOrUrl, plans, searchTask } = useViewState(PlanFinder, props);
  const chosen = useService(Store).peek(TYPE, value);

  return (
    <>
      <TextInput
        label="Job name or number"
        value={jobNameOrNumber}
        onChange={(text) => searchTask.start('name', text)}
      />
      <TextInput
        label="Plan id or link"
        value={jobIdOrUrl}
        onChange={(text) => searchTask.start('id', text)}
      />
      <Select<string>
        label="Plan"
        isClearable
        isLoading={searchTask.isRunning}
        emptyText="Search by name, number, id or link"
        options={plans.map((plan) => ({
          value: plan.id,
          label: formatJobName(plan),
          description: formatWhen(plan.startOn),
        }))}
        selectedLabel={chosen ? formatJobName(chosen) : 'The chosen plan'}
        value={value}
        onChange={(id) => onChange(id ?? '')}
      />
      <ServerErrors errors={searchTask.serverErrors} className="col-span-full" />
    </>
  );
});
