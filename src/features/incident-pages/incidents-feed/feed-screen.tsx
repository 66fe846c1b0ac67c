import { onlyFilter } from '@features/incidents/lists/filters/incidents-screen';
import { incidentPeriods } from '@features/incidents/lists/incident-query';
import { dasherize } from '@lib/text/casing';
import { DateTimeFormatter } from '@platform/time/date-time-formatter';
import { IncidentMetadata } from '@records/incidents/incident-metadata';
import { incidentTypeLabel } from '@records/incidents/incident-title';
import { LISTED_INCIDENT_STATUSES } from '@records/incidents/report/report-query';
import { SessionUser } from '@session/user/session-user';
import { filteredScreen } from '@ui/filters/filtered-screen';
import { filters } from '@ui/filters/filters';
import { namedAsWritten } from '@ui/filters/named-as-written';
import { UserSearch } from './user-search';

const ORGANIZATIONS = ['broker', 'customer', 'developer', 'material-supplier', 'trucker'];

/** A user's parts in an incident. The values are keys of the server's filter. */
const ROLES = [
  { value: 'assignee', label: 'Assignee' },
  { value: 'created-by', label: 'Reporter' },
];

const NOT_A_FILTER = { sentAs: false, isIgnored: true, isStanding: true } as const;

export class FeedScreen extends filteredScreen(
  namedAsWritten({
    q: filters.search({ label: 'Search incidents' }),
    status: filters.choice({ options: LISTED_INCIDENT_STATUSES }),
    type: filters.choice({
      default: 'all',
      sentAs: false,
      options: (screen) =>
        screen
          .use(IncidentMetadata)
          .incidentTypes.map((value) => ({ value, label: incidentTypeLabel(value) })),
      loadedBy: (screen) => screen.use(IncidentMetadata).metadata,
    }),
    startOnMin: filters.dayRange({
      label: 'Dates',
      end: 'startOnMax',
      sentAs: 'start-on-min',
      presets: (screen) => incidentPeriods(screen.use(DateTimeFormatter).readersToday()),
    }),
    startOnMax: filters.day({ sentAs: 'start-on-max' }),
    userId: { label: 'Person', sentAs: false, input: (props) => <UserSearch {...props} /> },
    subscriberType: filters.choice({ label: 'Their Role', default: 'all', sentAs: false, options: ROLES }),
    missingEndAt: onlyFilter('No End', 'is-end-at', false),
    missingEquipment: onlyFilter('No Equipment', 'has-equipment', false),
    organizationId: {
      label: 'Organization',
      sentAs: false,
      companion: 'organizationModelName',
      title: () => 'Only one',
    },
    organizationModelName: { sentAs: false },
    selectedTab: { ...NOT_A_FILTER, default: 'all' },
    selectedIncident: NOT_A_FILTER,
    isShowingMonitoringChart: { ...NOT_A_FILTER, default: 'false' },
  }),
) {
  get isChartOpen(): boolean {
    return this.isShowingMonitoringChart === 'true';
  }

  get serverFilter(): object {
    const role = ROLES.find(({ value }) => value === this.subscriberType)?.value ?? 'user';
    const organization = dasherize(this.organizationModelName);

    return {
      ...this.filter,
      ...(this.userId && { [role]: this.userId }),
      ...(this.organizationId &&
        ORGANIZATIONS.includes(organization) && { [organization]: this.organizationId }),
      ...(this.selectedTab === 'mine' && { assignee: this.use(SessionUser).userId }),
    };
  }
}
