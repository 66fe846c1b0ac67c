import { recordFilters } from '@features/record-controls/pickers/record-filters';
import type { DayRange } from '@lib/dates/day-ranges';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import type { FilterHost } from '@ui/filters/filter';
import { filteredScreen } from '@ui/filters/filtered-screen';
import { filters } from '@ui/filters/filters';
import { shownDays } from '@ui/filters/shown-days';
import { crewPlanFilters } from '../crew-plans/crew-plan-filters';

const DAYS_MONITORED = 14;

const BY_CLIENT = { sentAs: false, isLocal: true } as const;
const NOT_A_FILTER = { ...BY_CLIENT, isIgnored: true, isStanding: true } as const;

/** The days and the filters of the crew calendar, which Assign and Monitor share. */
export class CrewCalendarScreen extends filteredScreen({
  startOn: filters.dayRange({
    ...BY_CLIENT,
    label: 'Days',
    as: 'startOn',
    end: 'endOn',
    isLeading: true,
    isStanding: true,
    daysOf,
  }),
  endOn: { ...BY_CLIENT, as: 'endOn', isStanding: true },
  selectedWindow: crewPlanFilters.window('window'),
  crewType: filters.choice({
    label: 'Crew',
    as: 'crewType',
    default: 'all',
    options: ['labor', 'equipment'],
    ...BY_CLIENT,
  }),
  businessUnit: recordFilters.businessUnit({ label: 'Business Unit', as: 'businessUnit', ...BY_CLIENT }),
  plannerId: crewPlanFilters.planner('plannerId'),
  projectManagerId: crewPlanFilters.projectManager('projectManagerId'),
  colorHex: crewPlanFilters.colorHex('colorHex'),

  selectedView: { ...NOT_A_FILTER, as: 'selectedView', default: 'assign' },
  selectedCrewClassification: { ...NOT_A_FILTER, as: 'selectedCrewClassification' },
  /** The kind of resource beside the plans: "laborer" or "equipment". */
  resourceType: { ...NOT_A_FILTER, as: 'resource' },
}) {
  get resourceCrewType(): string {
    return this.resourceType === 'laborer' ? 'labor' : this.resourceType;
  }

  get days(): DayRange {
    return daysOf(this);
  }
}

/** The days that a page shows at first: today in Assign, two weeks in Monitor. */
function daysOf(screen: FilterHost): DayRange {
  const isMonitor = screen.router.current?.name.endsWith('.request-monitoring');

  return shownDays(screen, {
    timeZoneId: screen.use(NavHierarchy).timeZoneId,
    count: isMonitor ? DAYS_MONITORED : 1,
  });
}
