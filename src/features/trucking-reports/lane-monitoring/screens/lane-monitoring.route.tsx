import { Route } from '@core/router/route';
import { queryParam } from '@core/router/screen';
import { jobSiteFilter } from '@features/organizations/job-sites/job-site-filter';
import { recordFilters } from '@features/record-controls/pickers/record-filters';
import { filters } from '@ui/filters/filters';
import { PAST_WEEK, THIS_YEAR } from '@ui/reports/periods';
import { reportScreen } from '@ui/reports/report-screen';
import { ATTRIBUTES, attributeTitle } from '../lane-levels';

export class LaneMonitoringScreen extends reportScreen(
  { ...PAST_WEEK, presets: THIS_YEAR.presets },
  {
    customer: recordFilters.customer(),
    materialType: recordFilters.materialType({ as: 'materialType', sentAs: 'material_type' }),
    jobNumberOrName: filters.text({
      as: 'jobNumberOrName',
      label: 'Job Number or Name',
      sentAs: 'job_number_or_name',
    }),
    businessUnit: recordFilters.businessUnit({ as: 'businessUnit', sentAs: 'business_unit' }),
    materialSupplier: recordFilters.materialSupplier({
      as: 'materialSupplier',
      label: 'Supplier',
      sentAs: 'material_supplier',
    }),
    jobSite: jobSiteFilter({ as: 'jobSite', sentAs: 'job_site' }),
    /** The attribute of the first table. Without it, the first table lists lanes. */
    filterType: filters.choice({
      as: 'filterType',
      label: 'View',
      sentAs: false,
      options: ATTRIBUTES.map((value) => ({ value, label: `By ${attributeTitle(value)}` })),
    }),
  },
) {
  @queryParam({ replace: true }) accessor targetCostPerHour = 80;

  readonly setTargetCostPerHour = (cost: number | null): void => {
    if (cost !== null) this.targetCostPerHour = Math.trunc(cost);
  };
}

export class LaneMonitoringRoute extends Route {
  override screen = this.screenState(LaneMonitoringScreen);
}
