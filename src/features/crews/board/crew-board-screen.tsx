import { CustomerPicker } from '@features/record-controls/pickers/organization-pickers';
import { asCommaList, recordFilters } from '@features/record-controls/pickers/record-filters';
import { addDays, type Day, dayOf, isValidIsoDate } from '@lib/dates/day';
import type { DayRange } from '@lib/dates/day-ranges';
import { splitCommaList } from '@lib/lists/membership';
import { Clock } from '@platform/clock/clock';
import { statuses } from '@records/plans/status/plan-statuses';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { DateRangeFilter } from '@ui/dates/date-range-filter';
import type { FilterContext, FilterHost, FilterInputProps } from '@ui/filters/filter';
import { filteredScreen } from '@ui/filters/filtered-screen';
import { filters } from '@ui/filters/filters';
import { planChoices } from '../navigation/plan-choices';

const DAYS_SHOWN = 14;
const MOST_DAYS = 92;

const IN_SCREEN = { sentAs: false, isLocal: true } as const;
const KEPT = { ...IN_SCREEN, isIgnored: true } as const;

/** They name what only the chosen customers have, so another choice of customers clears them. */
const OF_CUSTOMERS = ['project', 'projectManager', 'planner', 'businessUnit'];

/** All foremen, whichever of their classifications they have. */
export const FOREMAN = 'Foreman';

function chooseCustomers(screen: FilterHost, ids: readonly string[]): void {
  screen.changeParam('customers', ids.join(','));
  for (const name of OF_CUSTOMERS) screen.changeParam(name, null);
}

/** The window, the filters and the kind of row of a crew board, all of them in the address. */
export class CrewBoardScreen extends filteredScreen({
  startOn: {
    ...IN_SCREEN,
    label: 'Days',
    as: 'startOn',
    isLeading: true,
    isStanding: true,
    companion: 'endOn',
    input: ({ label, size, isLabelHidden }: FilterInputProps, { screen }: FilterContext) => (
      <DateRangeFilter
        {...{ label, size, isLabelHidden }}
        value={daysOf(screen)}
        onChange={({ startOn, endOn }) => {
          screen.changeParam('startOn', startOn);
          screen.changeParam('endOn', endOn);
        }}
      />
    ),
  },
  endOn: { ...IN_SCREEN, as: 'endOn', isStanding: true },
  customers: {
    ...IN_SCREEN,
    input: (props: FilterInputProps, { screen }: FilterContext) => (
      <CustomerPicker {...asCommaList(props)} onChange={(ids: string[]) => chooseCustomers(screen, ids)} />
    ),
  },
  status: filters.choice({ default: 'all', options: statuses, ...IN_SCREEN }),
  project: planChoices.project('project'),
  projectManager: planChoices.projectManager('projectManager'),
  planner: planChoices.planner('planner'),
  businessUnit: recordFilters.businessUnit({ label: 'Business Unit', as: 'businessUnit', ...IN_SCREEN }),
  materialType: recordFilters.baseMaterialType({ label: 'Material', as: 'materialType', ...IN_SCREEN }),
  colorHex: planChoices.colorHex('colorHex'),
  direction: filters.choice({ default: 'all', options: ['inbound', 'outbound'], ...IN_SCREEN }),
  window: planChoices.window('window'),

  /** The kind of row: "crew", "project" or "material-site". */
  context: { ...KEPT, isStanding: true, default: 'crew' },
  crewType: { ...KEPT, isStanding: true, as: 'crewType', default: 'labor' },
  /** A classification's id, or all foremen. Blank for every classification that the customers have crews in. */
  classification: { ...KEPT, isStanding: true, default: FOREMAN },
}) {
  /** A customer's own board has no customers to choose among. */
  override get searchParams(): string[] {
    return super.searchParams.filter((name) => name !== 'customers' || !this.params.customer_id);
  }

  get days(): DayRange {
    return daysOf(this);
  }

  get customerIds(): string[] {
    return splitCommaList(this.customers);
  }

  /** For customers that come with a choice made already, which therefore stays. */
  readonly addCustomers = (ids: readonly string[]): void => {
    this.customers = [...this.customerIds, ...ids].join(',');
  };
}

/** A fortnight from today, unless the address names sound days. */
function daysOf(screen: FilterHost): DayRange {
  const dayIn = (name: string): Day | undefined =>
    isValidIsoDate(screen.filterValue(name)) ? screen.filterValue(name) : undefined;

  const startOn =
    dayIn('startOn') ?? dayOf(screen.use(Clock).now(), screen.use(NavHierarchy).planningTimeZoneId);
  const endOn = dayIn('endOn');
  const latest = addDays(startOn, MOST_DAYS - 1);
  if (!endOn || endOn < startOn) return { startOn, endOn: addDays(startOn, DAYS_SHOWN - 1) };

  return { startOn, endOn: endOn < latest ? endOn : latest };
}
