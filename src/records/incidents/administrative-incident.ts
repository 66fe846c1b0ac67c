import { lazy } from '@core/reactive/lazy';
import { number } from '@core/store/fields';
import { type Validations, validations } from '@core/validation/validations';
import { record } from '@data/records/record';
import { impactRule } from './impact-rule';
import { Incident } from './incident';

export class AdministrativeIncident extends record(
  'administrative-incident',
  {
    netImpactDollars: number,
  },
  { extends: Incident },
) {
  @lazy get validations(): Validations {
    return validations(this, () => ({ netImpactDollars: impactRule() }));
  }
}
