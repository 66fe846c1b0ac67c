import { cached } from '@core/reactive/cached';
import { tracked } from '@core/reactive/tracked';
import type { RecordOf } from '@core/store/record-types';
import { Store } from '@data/store/store';
import { isValidIsoDate } from '@lib/dates/day';
import { sortByDescending, sortBy } from '@lib/lists/sort-by';
import { uniqBy } from '@lib/lists/uniq';
import { ADMIN } from '@session/navigation/perspectives';
import { SessionUser } from '@session/user/session-user';
import { filteredScreen } from '@ui/filters/filtered-screen';
import { filters } from '@ui/filters/filters';
import { namedAsWritten } from '@ui/filters/named-as-written';
import type { Option } from '@ui/selects/option';
import {
  belongsToOrganization,
  organizationFilter,
  organizationName,
  organizationOf,
  type ResponsibleOrganization,
  responsibleReferenceOf,
} from '../responsible-organization';
import { hasChosenStatus, heldActionItems, isChosen, isIncidentRelated } from './filter-rules';
import { responsiblePeopleOf, sharedFilters } from './shared-filters';

type ActionItem = RecordOf<'action-item'>;

const STAKES = { team_member: 'On my team', responsible_person: 'Mine to do' };

/** Returns the choices of a filter, taken from the loaded items. */
const fromList =
  (name: 'stakeOptions' | 'peopleOptions' | 'organizationOptions') =>
  (screen: object): Option<string>[] =>
    screen instanceof ActionItemsScreen ? screen[name] : [];

const FILTERS = {
  ...sharedFilters(blankStatusLabel),
  stake: filters.choice({ label: 'My Stake', isOfRows: true, options: fromList('stakeOptions') }),
  responsiblePerson: filters.choice({
    label: 'Responsible',
    isOfRows: true,
    options: fromList('peopleOptions'),
  }),
  completedOnMin: filters.dayRange({ label: 'Completed', end: 'completedOnMax' }),
  completedOnMax: filters.day(),
  listStyle: { default: 'table', isIgnored: true, isStanding: true },
};

/** The list of an organization's action items. It reads the store, so an item that was saved on another screen shows at once. */
export class ActionItemsScreen extends filteredScreen(
  namedAsWritten({
    ...FILTERS,
    organization: filters.choice({ isOfRows: true, options: fromList('organizationOptions') }),
  }),
) {
  @tracked accessor isShowingIncidentRelatedItems = true;
  @tracked accessor isShowingProjectSourced = this.routeName.endsWith('.projects.action-items');
  @tracked accessor isShowingDescription = false;

  /** The organization on whose pages the list is. Administrators see the items of all organizations, so theirs is undefined. */
  get inView(): ResponsibleOrganization | undefined {
    return this.routeName.startsWith(`${ADMIN}.`) ? undefined : organizationOf(this);
  }

  get hasSeveralOrganizations(): boolean {
    return !this.inView || this.inView.type === 'broker';
  }

  override get searchParams(): string[] {
    return super.searchParams.filter((name) => name !== 'organization' || this.hasSeveralOrganizations);
  }

  /** The days of completion. Undefined unless the user has chosen both the first and the last day. */
  get completedRange(): { min: string; max: string } | undefined {
    const { completedOnMin: min, completedOnMax: max } = this;

    return isValidIsoDate(min) && isValidIsoDate(max) ? { min, max } : undefined;
  }

  get serverFilter(): object {
    const range = this.completedRange;

    return {
      ...(this.inView && organizationFilter(this.inView)),
      q: this.q.trim() || undefined,
      'not-source-type': this.isShowingIncidentRelatedItems ? undefined : 'Incident',
      'completed-on-min': range?.min,
      'completed-on-max': range?.max,
    };
  }

  @cached get filteredActionItems(): ActionItem[] {
    return this.ofChosenSources.filter(
      (item) =>
        this.hasStatus(item) &&
        isChosen(this.kindFilters, item.kind) &&
        isChosen(this.responsiblePerson, item.responsiblePersonId) &&
        this.hasStake(item, this.stake) &&
        // For a search, the server has already applied the days.
        (this.q.trim() !== '' || this.isCompletedInRange(item)),
    );
  }

  get stakeOptions(): Option<string>[] {
    const counted = this.ofChosenSources.filter((item) => this.isCompletedInRange(item));

    return Object.entries(STAKES).map(([value, label]) => ({
      value,
      label: `${label} (${counted.filter((item) => this.hasStake(item, value)).length})`,
    }));
  }

  get peopleOptions(): Option<string>[] {
    return responsiblePeopleOf(this.actionItems);
  }

  get organizationOptions(): Option<string>[] {
    const options = this.actionItems.map((item) => ({
      value: responsibleReferenceOf(item),
      label: organizationName(item.responsibleOrganization) ?? '',
    }));

    return sortBy(uniqBy(options, 'value'), 'label');
  }

  @cached private get actionItems(): ActionItem[] {
    const { inView } = this;
    // Administrators also see deleted items.
    if (!inView)
      return this.use(Store)
        .peekAll('action-item')
        .filter((item) => !item.isNew);

    const items = heldActionItems(this.use(Store)).filter((item) => belongsToOrganization(item, inView));

    return sortByDescending(items, (item) => item.lastActivityAt?.getTime() ?? 0);
  }

  private get ofChosenSources(): ActionItem[] {
    return this.actionItems.filter(
      (item) =>
        (this.isShowingIncidentRelatedItems || !isIncidentRelated(item)) &&
        (this.isShowingProjectSourced || item.sourceModelName !== 'project') &&
        isChosen(this.organization, responsibleReferenceOf(item)),
    );
  }

  /** Without a status, complete items are hidden. But if the user asks for their days, these items must show. */
  private hasStatus(item: ActionItem): boolean {
    return (!this.statusFilters && !!this.completedRange) || hasChosenStatus(this.statusFilters, item);
  }

  private isCompletedInRange({ completedOn }: ActionItem): boolean {
    const range = this.completedRange;

    return !range || (!!completedOn && range.min <= completedOn && completedOn <= range.max);
  }

  private hasStake(item: ActionItem, stake: string): boolean {
    if (stake === 'team_member') return item.isSessionUserTeamMember;

    return stake !== 'responsible_person' || item.responsiblePersonId === this.use(SessionUser).userId;
  }
}

function blankStatusLabel(screen: object): string {
  return screen instanceof ActionItemsScreen && screen.completedRange ? 'All' : 'Current';
}
