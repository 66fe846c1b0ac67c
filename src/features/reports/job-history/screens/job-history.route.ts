import { Route } from '@core/router/route';
import { recordFilters } from '@features/record-controls/pickers/record-filters';
import { monitoredFilter } from '@features/reports/monitors/monitored';
import { planChoice, planFilterInfo } from '@features/reports/monitors/plan-filter-info';
import { underscore } from '@lib/text/casing';
import type { Filter } from '@ui/filters/filter';
import { filters } from '@ui/filters/filters';
import { namedAsWritten } from '@ui/filters/named-as-written';
import { readTypedNumber } from '@ui/inputs/read-typed-number';
import { PAST_YEAR } from '@ui/reports/periods';
import { reportScreen } from '@ui/reports/report-screen';

const MEASURES = {
  PlannedTons: 'Planned Tons',
  TonsPerSegment: 'Planned Tons / Productive Segment',
  Tons: 'Tons',
  ActualSurplusPct: 'Actual Surplus %',
  ProductionRatePct: 'Production Rate %',
  ProductionHours: 'Production Hours',
};

/** A filter for the minimum and one for the maximum of each measure. The user types 80 percent, and the server gets 0.8. */
const bounds = Object.entries(MEASURES).flatMap(([measure, label]) =>
  (['min', 'max'] as const).map((end): [string, Filter] => [
    `${end}${measure}`,
    filters.text({
      label: `${end === 'min' ? 'Min' : 'Max'} ${label}`,
      sentAs: `${end}_${underscore(measure).replace(/^_/, '')}`,
      toServer: (text) => {
        const value = readTypedNumber(text.replace('%', '')) ?? undefined;
        return value !== undefined && measure.endsWith('Pct') ? value / 100 : value;
      },
    }),
  ]),
);

class JobHistoryScreen extends reportScreen(
  { ...PAST_YEAR, as: ['startDate', 'endDate'] },
  namedAsWritten({
    jobNumber: filters.text({ sentAs: 'job_number' }),
    jobName: filters.text({ sentAs: 'job_name' }),
    plannerId: recordFilters.user({ label: 'Planner', sentAs: 'planner' }),
    projectManagerId: recordFilters.user({ label: 'Project Manager', sentAs: 'project_manager' }),
    businessUnitId: recordFilters.businessUnit({ label: 'Business Unit', sentAs: 'business_unit' }),
    projectId: recordFilters.project({ label: 'Project', sentAs: 'project' }),
    materialFamily: planChoice('ultimateMaterialTypeOptions', {
      sentAs: 'material_type_ultimate_parent_qualified_names',
    }),
    isSingleBaseMaterialType: filters.yesNo({
      label: 'Single Material Family',
      sentAs: 'is_single_base_material_type',
    }),
    isDefaultContractor: filters.yesNo({ label: 'Default Contractor', sentAs: 'is_default_contractor' }),
    ...(Object.fromEntries(bounds) as Record<never, Filter>),
  }),
) {
  /** The filter for the organization in view. On a project's page, it also limits the report to that project. */
  get scope(): Record<string, string> {
    const { project_id: project } = this.params;

    return { ...monitoredFilter(this.params), ...(project && { project }) };
  }

  readonly filterInfo = planFilterInfo(this, 'ultimateMaterialTypes');
}

export class JobHistoryRoute extends Route {
  override screen = this.screenState(JobHistoryScreen);
}
