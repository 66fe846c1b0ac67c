import type { RecordOf } from '@core/store/record-types';
import { recordFilters } from '@features/record-controls/pickers/record-filters';
import { colorLabel } from '@lib/colors/named-colors';
import type { Day } from '@lib/dates/day';
import type { DayRange } from '@lib/dates/day-ranges';
import { splitCommaList } from '@lib/lists/membership';
import { capitalize } from '@lib/text/casing';
import { containsText } from '@lib/text/search';
import type { Maybe } from '@lib/values/presence';
import { DateTimeFormatter } from '@platform/time/date-time-formatter';
import { statuses } from '@records/plans/status/plan-statuses';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { filteredScreen } from '@ui/filters/filtered-screen';
import { filters } from '@ui/filters/filters';
import { shownDays } from '@ui/filters/shown-days';
import type { BoardPlan } from '../records/schedule';
import { amongPlans, amongShownDays } from './board-choices';

const DAYS_SHOWN = 15;
const MOST_DAYS = 367;

const KEPT_IN_ADDRESS = { isIgnored: true, isStanding: true, sentAs: false } as const;
const IN_CLIENT = { sentAs: false } as const;

const choiceOf = (
  record: RecordOf<`job-production-plan.schedule.${'user' | 'project' | 'material-site'}`> | null,
) => record && { value: record.id, label: record.name ?? 'Unnamed' };

/** The days and the filters of a planning board, all of them in the address. */
export class BoardScreen extends filteredScreen({
  startOn: KEPT_IN_ADDRESS,
  endOn: KEPT_IN_ADDRESS,
  selectedTemplateIds: KEPT_IN_ADDRESS,

  jobNameOrNumber: filters.search({ label: 'Job name or number', sentAs: 'q' }),
  selectedStatus: filters.choice({ label: 'Status', as: 'status', options: statuses, ...IN_CLIENT }),
  selectedWindow: filters.choice({ label: 'Time', as: 'window', options: ['day', 'night'], ...IN_CLIENT }),
  selectedMaterialTypes: filters.choice({
    label: 'Materials',
    as: 'material-types',
    ...amongShownDays('ultimate_material_types', (plan) =>
      plan.ultimateMaterialTypes.map((name) => ({ value: name, label: name })),
    ),
  }),
  selectedPlannerIds: filters.choice({
    label: 'Planners',
    as: 'planners',
    ...amongShownDays('planner', (plan) => [choiceOf(plan.planner)]),
  }),
  selectedCustomerId: filters.choice({
    label: 'Customer',
    as: 'customer',
    ...amongPlans(({ customer }) => [customer && { value: customer.id, label: customer.companyName ?? '' }]),
  }),
  selectedProjectManagerIds: filters.choice({
    label: 'Project Managers',
    as: 'project-managers',
    ...amongShownDays('project_manager', (plan) => [choiceOf(plan.projectManager)]),
    sentAs: 'project-manager',
  }),
  selectedBusinessUnits: recordFilters.businessUnit({
    label: 'Business Units',
    as: 'business-units',
    sentAs: 'business_unit',
    isMultiple: true,
  }),
  selectedProjectIds: filters.choice({
    label: 'Projects',
    as: 'projects',
    ...amongShownDays('project', (plan) => [choiceOf(plan.project)]),
  }),
  selectedMaterialSiteId: filters.choice({
    label: 'Material Site',
    as: 'material-site',
    ...amongPlans((plan) => plan.jobProductionPlanMaterialTypes.map((use) => choiceOf(use.materialSite))),
  }),
  selectedColorHex: filters.choice({
    label: 'Color',
    as: 'color',
    ...amongPlans(({ colorHex }) =>
      colorHex ? [{ value: colorHex, label: capitalize(colorLabel(colorHex)) }] : [],
    ),
  }),
  selectedOtherFilters: filters.choice({
    label: 'Patching',
    as: 'others',
    options: [
      { value: 'isPatchingJob', label: 'Patching' },
      { value: 'isNotPatchingJob', label: 'Not patching' },
    ],
    ...IN_CLIENT,
  }),
}) {
  organizationWithDefaults = '';

  /** A customer's own board has no filter by customer. */
  override get searchParams(): string[] {
    return super.searchParams.filter((name) => name !== 'selectedCustomerId' || !this.params.customer_id);
  }

  get today(): Day {
    return this.use(DateTimeFormatter).today(this.use(NavHierarchy).planningTimeZoneId);
  }

  get dateRange(): DayRange {
    const timeZoneId = this.use(NavHierarchy).planningTimeZoneId;

    return shownDays(this, { timeZoneId, count: DAYS_SHOWN, most: MOST_DAYS });
  }

  readonly setDateRange = ({ startOn, endOn }: DayRange): void => {
    this.startOn = startOn;
    this.endOn = endOn;
  };

  /**
   * Tests a plan against all filters. The server has applied some of them, but the store also holds plans of earlier responses.
   */
  get planTest(): (plan: BoardPlan) => boolean {
    const { selectedStatus: status, selectedWindow: time, selectedOtherFilters: others } = this;
    const text = this.jobNameOrNumber.trim();

    const tests = [
      anyOf(this.selectedCustomerId, (plan) => [plan.customerId]),
      anyOf(this.selectedPlannerIds, (plan) => [plan.plannerId]),
      anyOf(this.selectedProjectManagerIds, (plan) => [plan.projectManagerId]),
      anyOf(this.selectedColorHex, (plan) => [plan.colorHex]),
      anyOf(this.selectedMaterialSiteId, (plan) => plan.materialSiteIds),
      anyOf(this.selectedBusinessUnits, (plan) => [plan.businessUnitId]),
      anyOf(this.selectedMaterialTypes, (plan) => plan.ultimateMaterialTypes),
      anyOf(this.selectedProjectIds, (plan) => [plan.projectId]),
    ];

    return (plan) =>
      (status && status !== 'all' ? plan.status === status : plan.status !== 'abandoned') &&
      (!text || containsText(plan.jobName, text) || containsText(plan.jobNumber, text)) &&
      (!time || time === 'all' || plan.isNightJob === (time === 'night')) &&
      (!others.includes('isPatchingJob') || plan.isPatchingJob) &&
      (!others.includes('isNotPatchingJob') || plan.isNotPatchingJob) &&
      tests.every((test) => test(plan));
  }
}

function anyOf(commaList: string, valuesOf: (plan: BoardPlan) => Maybe<string>[]) {
  const chosen = splitCommaList(commaList);

  return (plan: BoardPlan) =>
    chosen.length === 0 || valuesOf(plan).some((value) => !!value && chosen.includes(value));
}
