import { addDays } from '@lib/dates/day';
import { splitCommaList } from '@lib/lists/membership';
import type { ReportIncident } from '@records/incidents/report/report-incidents';
import type { Filter, FilterHost, FilterInputProps } from '@ui/filters/filter';
import { filters } from '@ui/filters/filters';
import { namedAsWritten } from '@ui/filters/named-as-written';
import { reportScreen } from '@ui/reports/report-screen';
import { MultiSelect } from '@ui/selects/multi-select';
import { Select } from '@ui/selects/select';
import { observer } from 'mobx-react-lite';
import { createContext, useContext } from 'react';
import { incidentPeriods } from '../incident-query';
import { type FacetName, facetOptions, FACETS, subjectOptions } from './narrowing';

/** The loaded incidents, from which the filters take their choices. */
export const LoadedIncidents = createContext<readonly ReportIncident[] | undefined>(undefined);

const FacetSelect = observer(function FacetSelect({
  facet,
  ...props
}: FilterInputProps & { facet: FacetName }) {
  return (
    <MultiSelect
      {...props}
      options={facetOptions(facet, useContext(LoadedIncidents) ?? [])}
      value={splitCommaList(props.value)}
      onChange={(ids) => props.onChange(ids.join(','))}
    />
  );
});

const SubjectSelect = observer(function SubjectSelect({
  screen,
  ...props
}: FilterInputProps & { screen: FilterHost }) {
  return (
    <Select<string>
      {...props}
      options={subjectOptions(useContext(LoadedIncidents) ?? [])}
      value={props.value && `${screen.filterValue('organizationType')}|${props.value}`}
      onChange={(picked: string | null) => {
        const [type = null, id = null] = picked?.split('|') ?? [];

        screen.changeParam('organizationType', type);
        props.onChange(id);
      }}
    />
  );
});

const facetFilter = (facet: FacetName): Filter => ({
  label: FACETS[facet].label,
  sentAs: false,
  input: (props) => <FacetSelect {...props} facet={facet} />,
});

/** Makes a filter that is on or off. If it is on, the server gets the value `sent`. */
export const onlyFilter = (label: string, sentAs: string, sent: boolean): Filter =>
  filters.choice({
    label,
    sentAs,
    options: [{ value: 'true', label: 'Only these' }],
    allValue: 'false',
    toServer: () => sent,
  });

/** Filters whose choices come from the incidents of the chosen days. Choosing other days clears them. */
const OF_THE_PERIOD = namedAsWritten({
  assigneeId: facetFilter('assigneeId'),
  createdById: facetFilter('createdById'),
  incidentTagId: facetFilter('incidentTagId'),
  organizationId: {
    label: 'About',
    sentAs: false,
    companion: 'organizationType',
    input: (props, { screen }) => <SubjectSelect {...props} screen={screen} />,
  },
  organizationType: { sentAs: false },
  driverId: facetFilter('driverId'),
  truckerId: facetFilter('truckerId'),
  developerId: facetFilter('developerId'),
  jobNumber: filters.text({ label: 'Job Number' }),
});

const FLAGS = namedAsWritten({
  missingEndAt: onlyFilter('No End', 'is-end-at', false),
  missingEquipment: onlyFilter('No Equipment', 'has-equipment', false),
  missingIncidentTag: onlyFilter('No Tag', 'zero-incident-tags', true),
  isStuckTruck: onlyFilter(
    'Stuck Truck',
    'is-created-by-job-production-plan-trucking-incident-detector',
    true,
  ),
});

/** The query of a link to the whole report. Without it, the report opens with the filters of the last visit. */
export const WITHOUT_FILTERS = Object.fromEntries(
  Object.keys({ ...OF_THE_PERIOD, ...FLAGS }).map((name) => [name, null]),
);

export const INCIDENT_PERIOD = {
  default: (today: string) => ({ startOn: today, endOn: today }),
  presets: incidentPeriods,
  offersSingleDay: true,
  as: ['startOnMin', 'startOnMax'],
} as const;

interface Options {
  /** The names of the first and the last day in the address. */
  as?: readonly [start: string, end: string];
  /** The name of the driver filter in the address. */
  driverAs?: string;
  /** More filters that stay when the user chooses other days. */
  keeps?: readonly string[];
}

export function incidentsScreen({
  as = INCIDENT_PERIOD.as,
  driverAs = 'driverId',
  keeps = [],
}: Options = {}) {
  const Base = reportScreen(
    { ...INCIDENT_PERIOD, as },
    {
      ...OF_THE_PERIOD,
      driverId: { ...OF_THE_PERIOD.driverId, as: driverAs },
      ...FLAGS,
      summaryFilters: { as: 'filters', sentAs: false, isIgnored: true },
    },
  );

  return class extends Base {
    override changeParam(name: string, value: string | null): void {
      super.changeParam(name, value);
      if (name !== 'startOn') return;

      this.resetQuery(
        'summaryFilters',
        ...Object.keys(OF_THE_PERIOD).filter((each) => !keeps.includes(each)),
      );
    }

    /** Shows earlier incidents, from the given day on. Without a day, it shows the 31 days up to the last one. */
    readonly lookFurtherBack = (startOn = addDays(this.period.endOn, -30)): void => {
      const { endOn } = this.period;

      this.changeParam('startOn', startOn);
      this.changeParam('endOn', endOn);
    };
  };
}

export type IncidentsScreen = InstanceType<ReturnType<typeof incidentsScreen>>;
