import { CustomerPicker } from '@features/record-controls/pickers/organization-pickers';
import { asCommaList, recordFilters } from '@features/record-controls/pickers/record-filters';
import type { DayRange } from '@lib/dates/day-ranges';
import { splitCommaList } from '@lib/lists/membership';
import { statuses } from '@records/plans/status/plan-statuses';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import type { FilterContext, FilterHost, FilterInputProps } from '@ui/filters/filter';
import { filteredScreen } from '@ui/filters/filtered-screen';
import { filters } from '@ui/filters/filters';
import { shownDays } from '@ui/filters/shown-days';
import { crewPlanFilters } from '../crew-plans/crew-plan-filters';

const DAYS_SHOWN = 14;
const MOST_DAYS = 92;

const BY_CLIENT = { sentAs: false, isLocal: true } as const;
const NOT_A_FILTER = { ...BY_CLIENT, isIgnored: true } as const;

/** Filters whose choices depend on the customers. Choosing other customers clears them. */
const FILTERS_OF_CUSTOMERS = ['project', 'projectManager', 'planner', 'businessUnit'];

/** Shows all foremen. They may have several classifications with that name. */
export const FOREMAN = 'Foreman';

function chooseCustomers(screen: FilterHost, ids: readonly string[]): void {
  screen.changeParam('customers', ids.join(','));
  for (const name of FILTERS_OF_CUSTOMERS) screen.changeParam(name, null);
}

/** The days, the filters and the kind of row of a crew board, all of them in the address. */
export class CrewBoardScreen extends filteredScreen({
  startOn: filters.dayRange({
    ...BY_CLIENT,
    label: 'Days',
    as: 'startOn',
    end: 'endOn',
    isLeading: true,
    isStanding: true,
    offersSingleDay: false,
    daysOf,
  }),
  endOn: { ...BY_CLIENT, as: 'endOn', isStanding: true },
  customers: {
    ...BY_CLIENT,
    input: (props: FilterInputProps, { screen }: FilterContext) => (
      // If no customer is chosen, the board shows no crews.
      <CustomerPicker
        {...asCommaList(props)}
        blankLabel="None"
        onChange={(ids: string[]) => chooseCustomers(screen, ids)}
      />
    ),
  },
  status: filters.choice({ default: 'all', options: statuses, ...BY_CLIENT }),
  project: crewPlanFilters.project('project'),
  projectManager: crewPlanFilters.projectManager('projectManager'),
  planner: crewPlanFilters.planner('planner'),
  businessUnit: recordFilters.businessUnit({ label: 'Business Unit', as: 'businessUnit', ...BY_CLIENT }),
  materialType: recordFilters.baseMaterialType({ label: 'Material', as: 'materialType', ...BY_CLIENT }),
  colorHex: crewPlanFilters.colorHex('colorHex'),
  direction: filters.choice({ default: 'all', options: ['inbound', 'outbound'], ...BY_CLIENT }),
  window: crewPlanFilters.window('window'),

  /** The kind of row: "crew", "project" or "material-site". */
  context: { ...NOT_A_FILTER, isStanding: true, default: 'crew' },
  crewType: { ...NOT_A_FILTER, isStanding: true, as: 'crewType', default: 'labor' },
  /** The id of a classification, or `FOREMAN` for all foremen. Blank for all classifications of the customers' crews. */
  classification: { ...NOT_A_FILTER, isStanding: true, default: FOREMAN },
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

  /** Adds customers to those that the user has chosen. */
  readonly addCustomers = (ids: readonly string[]): void => {
    this.customers = [...this.customerIds, ...ids].join(',');
  };
}

function daysOf(screen: FilterHost): DayRange {
  const timeZoneId = screen.use(NavHierarchy).planningTimeZoneId;

  return shownDays(screen, { timeZoneId, count: DAYS_SHOWN, most: MOST_DAYS });
}
