import { tracked } from '@core/reactive/tracked';
import { Route } from '@core/router/route';
import type { Flow } from '@core/tasks/run';
import { modelTask } from '@data/loading/model-task';
import { QueryAll } from '@data/loading/query-all';
import { UserPicker } from '@features/record-controls/pickers/people-pickers';
import { commaListIncludes } from '@lib/lists/membership';
import { ActionItemMetadata } from '@records/action-items/action-item-metadata';
import { TRACKER_STATUS_OPTIONS } from '@records/action-items/action-item-tracker';
import { fullWidth } from '@session/layout/container';
import { filteredScreen } from '@ui/filters/filtered-screen';
import { filters } from '@ui/filters/filters';
import { namedAsWritten } from '@ui/filters/named-as-written';
import type { ActionItem } from '../tracker-changes';

const INCLUDES = [
  'responsible-organization',
  'responsible-person',
  'action-item-team-members.user',
  'tracker.dev-assignee',
  'tracker.customer-success-assignee',
  'tracker.update-requests.requested-by',
  'tracker.update-requests.requested-from',
];

const assignee = filters.record({
  model: 'user',
  attribute: 'name',
  sentAs: false,
  input: (props) => <UserPicker {...props} />,
});

class TrackerScreen extends filteredScreen(
  namedAsWritten({
    searchString: filters.search({ label: 'Search', sentAs: 'q' }),
    statusFilters: filters.choice({
      label: 'Status',
      options: TRACKER_STATUS_OPTIONS,
      isMultiple: true,
      sentAs: false,
    }),
    kindFilters: filters.choice({
      label: 'Kind',
      options: (screen) => screen.use(ActionItemMetadata).kinds,
      loadedBy: (screen) => screen.use(ActionItemMetadata).metadata,
      isMultiple: true,
      sentAs: 'kind',
    }),
    devAssigneeFilter: { ...assignee, label: 'Developer' },
    customerSuccessAssigneeFilter: { ...assignee, label: 'Customer success' },
    maxOffset: { default: '100', isIgnored: true, sentAs: false },
  }),
) {
  @tracked accessor isShowingSummaries = false;

  /** How many rows show. */
  get rowLimit(): number {
    return Number(this.maxOffset) || 100;
  }

  admits({ tracker, isActionItemDeleted }: ActionItem): boolean {
    const isAmong = (chosen: string, value: string | null | undefined) =>
      !chosen || commaListIncludes(chosen, value ?? '');

    return (
      !isActionItemDeleted &&
      isAmong(this.statusFilters, tracker?.status) &&
      isAmong(this.devAssigneeFilter, tracker?.devAssigneeId) &&
      isAmong(this.customerSuccessAssigneeFilter, tracker?.customerSuccessAssigneeId)
    );
  }
}

export class TrackerRoute extends Route {
  override screen = this.screenState(TrackerScreen);
  override behaviours = [fullWidth()];

  override modelTask = modelTask(this, function* (): Flow<readonly ActionItem[]> {
    return yield* this.use(QueryAll).perform('action-item', {
      filter: { 'is-completed': false, ...this.screen.filter },
      include: INCLUDES,
    });
  });
}
