import { recordFilters } from '@features/record-controls/pickers/record-filters';
import type { DayRange } from '@lib/dates/day-ranges';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import type { FilterHost } from '@ui/filters/filter';
import { filteredScreen } from '@ui/filters/filtered-screen';
import { filters } from '@ui/filters/filters';
import { shownDays } from '@ui/filters/shown-days';
import { crewPlanFilters } from '../crew-plans/crew-plan-filters';

const DAYS_MONITORED = 14;

const IN_SCREEN = { sentAs: false, isLocal: true } as const;
const KEPT = { ...IN_SCREEN, isIgnored: true } as const;

/** The days and the filters of the crew calendar, which Assign and Monitor share. */
export class CrewCalendarScreen extends filteredScreen({
  startOn: filters.dayRange({
    ...IN_SCREEN,
    label: 'Days',
    as: 'startOn',
    end: 'endOn',
    isLeading: true,
    daysOf,
  }),
  endOn: { ...IN_SCREEN, as: 'endOn' },
  selectedWindow: crewPlanFilters.window('window'),
  crewType: filters.choice({
    label: 'Crew',
    as: 'crewType',
    default: 'all',
    options: ['labor', 'equipment'],
    ...IN_SCREEN,
  }),
  businessUnit: recordFilters.businessUnit({ label: 'Business Unit', as: 'businessUnit', ...IN_SCREEN }),
  plannerId: crewPlanFilters.planner('plannerId'),
  projectManagerId: crewPlanFilters.projectManager('projectManagerId'),
  colorHex: crewPlanFilters.colorHex('colorHex'),

  selectedView: { ...KEPT, as: 'selectedView', default: 'assign' },
  selectedCrewClassification: { ...KEPT, as: 'selectedCrewClassification' },
  /** The kind of resource beside the plans: "laborer" or "equipment". */
  resourceType: { ...KEPT, as: 'resource' },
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
