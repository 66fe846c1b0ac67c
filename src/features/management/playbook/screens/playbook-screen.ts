import { cached } from '@core/reactive/cached';
import { tracked } from '@core/reactive/tracked';
import { queryParam, type Screen } from '@core/router/screen';
import type { RecordOf } from '@core/store/record-types';
import { referenceTo } from '@data/server/reference-to';
import { Store } from '@data/store/store';
import { groupToMap } from '@lib/lists/group-by';
import { commaListIncludes, splitCommaList, toggled } from '@lib/lists/membership';
import { sortBy } from '@lib/lists/sort-by';
import { uniqBy } from '@lib/lists/uniq';
import { joinPresent } from '@lib/text/join';
import { compact, type Maybe } from '@lib/values/presence';
import { filteredScreen } from '@ui/filters/filtered-screen';
import { filters } from '@ui/filters/filters';
import { namedAsWritten } from '@ui/filters/named-as-written';
import { idOptions, keyOptions, type Option } from '@ui/selects/option';
import { matchesStatus, NOBODY, type Objective, ObjectiveTree } from '../tree/objective-tree';

const STATUSES = ['started', 'not_completed', 'not_started', 'on_track', 'behind', 'completed', 'unknown'];

/** Returns the saved objectives of the page's project or branch, without the plays. */
function objectivesIn(screen: Screen): Objective[] {
  const { project_id: projectId, branch_id: branchId } = screen.params;

  return screen
    .use(Store)
    .peekAll('objective')
    .filter(
      (each) =>
        !each.isNew &&
        !each.isTemplate &&
        (projectId
          ? each.projectId === projectId
          : !branchId || (each.organizationModelName === 'broker' && each.organizationId === branchId)),
    );
}

const topLevel = (objectives: readonly Objective[]) => objectives.filter(({ parentId }) => !parentId);

function peopleAmong(users: readonly Maybe<RecordOf<'user'>>[]): Option<string>[] {
  const people = sortBy(uniqBy(compact(users), 'id'), 'name');

  return [{ value: NOBODY, label: 'None' }, ...idOptions(people, 'name')];
}

/** The kind is needed, because a branch and a customer can have the same id. */
const ownerReference = ({ organizationModelName: type, organizationId: id }: Objective) =>
  referenceTo({ type, id });

/** Returns the organizations to choose from, each with the number of its objectives. */
function organizationOptions(objectives: readonly Objective[]): Option<string>[] {
  const owned = topLevel(objectives).filter(({ organization }) => organization);
  const counted = [...groupToMap(owned, ownerReference)].map(([value, [first, ...others]]) => ({
    value,
    label: joinPresent([first?.organization?.companyName, `(${others.length + 1})`]),
  }));

  return sortBy(counted, 'label');
}

const CHOICE = { sentAs: false, isLocal: true } as const;

const FILTERS = {
  organization: filters.choice({
    ...CHOICE,
    options: (screen) => organizationOptions(objectivesIn(screen)),
  }),
  searchQuery: filters.search({ ...CHOICE, label: 'Search' }),
  status: filters.choice({ ...CHOICE, options: keyOptions(STATUSES) }),
  owner: filters.choice({
    ...CHOICE,
    options: (screen) =>
      peopleAmong(
        objectivesIn(screen).flatMap(({ owner, keyResults }) => [
          owner,
          ...keyResults.map((each) => each.owner),
        ]),
      ),
  }),
  salesResponsiblePerson: filters.choice({
    ...CHOICE,
    label: 'Sales captain',
    options: (screen) => peopleAmong(objectivesIn(screen).map((each) => each.salesResponsiblePerson)),
  }),
  customerSuccessResponsiblePerson: filters.choice({
    ...CHOICE,
    label: 'Customer-success captain',
    options: (screen) =>
      peopleAmong(
        topLevel(objectivesIn(screen)).flatMap(({ keyResults }) =>
          keyResults.map((each) => each.customerSuccessResponsiblePerson),
        ),
      ),
  }),
};

/** The filters of a playbook, and the objectives that pass them. */
export class PlaybookScreen extends filteredScreen(namedAsWritten(FILTERS)) {
  @queryParam({ as: 'showDriveChart', replace: true }) accessor showDriveChart = false;
  @queryParam({ as: 'showSummaries', replace: true }) accessor showSummaries = false;
  /** The ids of the key results whose details are open, separated by commas. */
  @queryParam({ as: 'wins', replace: true }) accessor wins = '';
  /** The key result to which a link leads. */
  @queryParam({ as: 'win', replace: true }) accessor win = '';

  /** The user's last choice at "Expand all". Undefined before the first click. */
  @tracked accessor isExpanded: boolean | undefined;

  /** All plays, and the objectives of this page. The store may also have the objectives of other branches. */
  @cached get tree(): ObjectiveTree {
    const plays = this.use(Store)
      .peekAll('objective')
      .filter(({ isTemplate }) => isTemplate);

    return new ObjectiveTree([...plays, ...objectivesIn(this)]);
  }

  @cached get shown(): Objective[] {
    const { tree, organization, owner, salesResponsiblePerson: sales, status } = this;
    const customerSuccess = this.customerSuccessResponsiblePerson;

    return topLevel(objectivesIn(this)).filter(
      (each) =>
        !each.isAbandoned &&
        (!organization || [ownerReference(each), each.organizationId].includes(organization)) &&
        (!owner || tree.matchesPerson(each, owner, 'owner')) &&
        (!sales || tree.matchesPerson(each, sales, 'salesResponsiblePerson')) &&
        (!customerSuccess || tree.matchesCustomerSuccess(each, customerSuccess)) &&
        tree.matchesSearch(each, this.searchQuery) &&
        (!status || matchesStatus(each, status)),
    );
  }

  /** A branch's page needs no filter by organization. */
  override get searchParams(): string[] {
    return super.searchParams.filter((name) => name !== 'organization' || !this.params.branch_id);
  }

  readonly toggleAll = (): void => {
    this.isExpanded = !this.isExpanded;
    // Otherwise, the rows above this key result would stay open.
    if (!this.isExpanded) this.win = '';
  };

  isWinSelected(id: string): boolean {
    return this.win === id || commaListIncludes(this.wins, id);
  }

  readonly onSelectWin = (id: string): void => {
    if (this.win === id) this.win = '';
    else this.wins = toggled(splitCommaList(this.wins), id).join(',');
  };
}
