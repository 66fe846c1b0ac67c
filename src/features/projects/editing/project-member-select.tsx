import { tracked } from '@core/reactive/tracked';
import type { RecordOf } from '@core/store/record-types';
import { computedTask } from '@core/tasks/computed-task';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { sleep } from '@core/tasks/waits';
import { useViewState } from '@core/views/use-view-state';
import { ViewState } from '@core/views/view-state';
import { QueryAll } from '@data/loading/query-all';
import { useRecord } from '@data/loading/use-record';
import { uniqBy } from '@lib/lists/uniq';
import { containsText } from '@lib/text/search';
import { compact, type Maybe } from '@lib/values/presence';
import type { InputProps } from '@ui/inputs/input-props';
import { idOptions } from '@ui/selects/option';
import { Select } from '@ui/selects/select';
import { useWhenOpened } from '@ui/selects/use-when-opened';
import { observer } from 'mobx-react-lite';

type Membership = RecordOf<'broker-membership' | 'developer-membership' | 'customer-membership'>;

const TYPING_PAUSE_MS = 300;
const MIN_SEARCH_LENGTH = 3;

interface MemberProps {
  brokerId: string;
  /** If given, this developer's members are offered, too. */
  developerId?: Maybe<string>;
  /** If true, the managers of customers are left out. Otherwise, typing a name finds them. */
  isBranchOnly?: boolean;
}

class ProjectMembers extends ViewState<MemberProps> {
  @tracked accessor query = '';
  /** The members of customers that all searches have found so far. */
  @tracked private accessor customerMembers: readonly Membership[] = [];

  private readonly queryAll = this.use(QueryAll);

  readonly members = computedTask(
    this,
    () => [this.props.brokerId, this.props.developerId] as const,
    function* ([broker, organization]): Flow<readonly Membership[]> {
      const branch = yield* this.queryAll.perform('broker-membership', {
        filter: { broker },
        include: 'user',
      });
      if (!organization) return branch;

      const developer = yield* this.queryAll.perform('developer-membership', {
        filter: { broker, organization },
        include: 'user',
      });
      return [...branch, ...developer];
    },
  );

  readonly searchTask = task(
    this,
    { policy: 'restartable', captureErrors: true },
    function* (text: string): Flow {
      yield* sleep(TYPING_PAUSE_MS);
      if (this.props.isBranchOnly || text.length < MIN_SEARCH_LENGTH) return;

      const found = yield* this.queryAll.perform('customer-membership', {
        filter: { broker: this.props.brokerId, q: text, kind: 'manager' },
        include: 'user,organization',
      });
      this.customerMembers = [...this.customerMembers, ...found];
    },
  );

  /** Returns the people to choose from. Somebody with several memberships appears once. */
  offeredOf(known: readonly Membership[]): RecordOf<'user'>[] {
    const members = [...known, ...(this.query ? this.customerMembers : [])];
    const users = uniqBy(compact(members.map(({ user }) => user)), 'id');

    return users.filter(({ name }) => !this.query || containsText(name, this.query));
  }
}

/** Chooses a person for a project, by user id. */
export const ProjectMemberSelect = observer(function ProjectMemberSelect(
  props: InputProps<string, string | null> & MemberProps,
) {
  const state = useViewState(ProjectMembers, props);
  const { searchTask } = state;
  const { choices, loading } = useWhenOpened(state.members);
  const chosen = useRecord('user', props.value);
  const [failure] = searchTask.serverErrors;

  return (
    <Select<string>
      {...props}
      hint={props.isBranchOnly ? undefined : 'Type three letters to find a customer’s manager.'}
      {...loading}
      isClearable
      isLoading={loading.isLoading || searchTask.isRunning}
      options={idOptions(state.offeredOf(choices), 'name')}
      selectedLabel={chosen?.name}
      {...(failure && { emptyText: `Search failed: ${failure.detail}` })}
      onSearch={(text) => {
        state.query = text.trim();
        searchTask.start(state.query);
      }}
    />
  );
});
