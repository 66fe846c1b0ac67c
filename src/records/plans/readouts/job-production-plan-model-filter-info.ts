import { string } from '@core/store/fields';
import { record } from '@data/records/record';
import { ModelFilterInfo } from '@records/reference/model-filter-info';

export class JobProductionPlanModelFilterInfo extends record(
  'job-production-plan-model-filter-info',
  { resourceType: string({ default: 'job-production-plan' }) },
  { extends: ModelFilterInfo, resource: 'model-filter-info' },
) {
  get customerOptions() {
    return this.optionsOf('customer', 'companyName');
  }

  get businessUnitOptions() {
    return this.optionsOf('business_unit', 'companyName');
  }

  get plannerOptions() {
    return this.optionsOf('planner', 'name');
  }

  get projectManagerOptions() {
    return this.optionsOf('project_manager', 'name');
  }

  get projectOptions() {
    return this.optionsOf('project', 'name');
  }

  get statusOptions() {
    return this.optionsOf('status', 'name');
  }

  get costCodeOptions() {
    return this.optionsOf('cost_code', 'name');
  }

  get jobSiteOptions() {
    return this.optionsOf('job_site', 'name');
  }

  get materialSiteOptions() {
    return this.optionsOf('material_site', 'name');
  }

  get materialTypeOptions() {
    return this.optionsOf('material_type', 'name');
  }

  /** The options for base materials. Their ids are qualified names. */
  get ultimateMaterialTypeOptions() {
    return this.optionsOf('ultimate_material_types', 'name');
  }

  get trailerClassificationOptions() {
    return this.optionsOf('trailer_classification', 'name');
  }

  get trailerClassificationOrEquivalentOptions() {
    return this.optionsOf('trailer_classification_or_equivalent', 'name');
  }
}
