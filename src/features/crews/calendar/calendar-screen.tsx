import { recordFilters } from '@features/record-controls/pickers/record-filters';
import { addDays, type Day, dayOf, isValidIsoDate } from '@lib/dates/day';
import type { DayRange } from '@lib/dates/day-ranges';
import { Clock } from '@platform/clock/clock';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { DateRangeFilter } from '@ui/dates/date-range-filter';
import type { FilterContext, FilterInputProps } from '@ui/filters/filter';
import { filteredScreen } from '@ui/filters/filtered-screen';
import { filters } from '@ui/filters/filters';
import { planChoices } from '../navigation/plan-choices';

const DAYS_MONITORED = 14;

const IN_SCREEN = { sentAs: false, isLocal: true } as const;
const KEPT = { ...IN_SCREEN, isIgnored: true } as const;

/** The days and the filters of the crew calendar, which Assign and Monitor share. */
export class CrewCalendarScreen extends filteredScreen({
  startOn: {
    ...IN_SCREEN,
    label: 'Days',
    as: 'startOn',
    isLeading: true,
    companion: 'endOn',
    input: ({ label, size, isLabelHidden }: FilterInputProps, { screen }: FilterContext) => (
      <DateRangeFilter
        {...{ label, size, isLabelHidden }}
        offersSingleDay
        value={daysOf(screen)}
        onChange={({ startOn, endOn }) => {
          screen.changeParam('startOn', startOn);
          screen.changeParam('endOn', endOn);
        }}
      />
    ),
  },
  endOn: { ...IN_SCREEN, as: 'endOn' },
  selectedWindow: planChoices.window('window'),
  crewType: filters.choice({
    label: 'Crew',
    as: 'crewType',
    default: 'all',
    options: ['labor', 'equipment'],
    ...IN_SCREEN,
  }),
  businessUnit: recordFilters.businessUnit({ label: 'Business Unit', as: 'businessUnit', ...IN_SCREEN }),
  plannerId: planChoices.planner('plannerId'),
  projectManagerId: planChoices.projectManager('projectManagerId'),
  colorHex: planChoices.colorHex('colorHex'),

  selectedView: { ...KEPT, as: 'selectedView', default: 'assign' },
  selectedCrewClassification: { ...KEPT, as: 'selectedCrewClassification' },
  /** The kind of resource beside the plans: "laborer" or "equipment". */
  resourceType: { ...KEPT, as: 'resource' },
}) {
  get days(): DayRange {
    return daysOf(this);
  }
}

/** Assign begins with today alone, and Monitor looks a fortnight ahead. */
function daysOf(screen: FilterContext['screen']): DayRange {
  const dayIn = (name: string): Day | undefined =>
    isValidIsoDate(screen.filterValue(name)) ? screen.filterValue(name) : undefined;

  const startOn = dayIn('startOn') ?? dayOf(screen.use(Clock).now(), screen.use(NavHierarchy).timeZoneId);
  const endOn = dayIn('endOn');
  const isMonitor = screen.router.current?.name.endsWith('.request-monitoring');

  return {
    startOn,
    endOn: endOn && endOn >= startOn ? endOn : addDays(startOn, isMonitor ? DAYS_MONITORED - 1 : 0),
  };
}
