import { lazy } from '@core/reactive/lazy';
import { number, string, set } from '@core/store/fields';
import { validates } from '@core/validation/validates';
import { type Validations, validations } from '@core/validation/validations';
import { record } from '@data/records/record';
import { checkNatures } from '../validators/incident-rules';
import { impactRule } from './impact-rule';
import { Incident } from './incident';

export class LiabilityIncident extends record(
  'liability-incident',
  {
    natures: set<string>(),
    severity: string,
    netImpactMinutes: number,
    netImpactDollars: number,
  },
  { extends: Incident },
) {
  @lazy get validations(): Validations {
    return validations(this, () => ({
      netImpactMinutes: impactRule(),
      netImpactDollars: impactRule(),
      natures: validates.inline(() => checkNatures(this)),
      severity:
        this.validSeverities.length > 0 &&
        validates.inclusion({ in: this.validSeverities, allowBlank: true }),
    }));
  }

  get validNatures(): readonly string[] | undefined {
    return this.incidentMetadata.naturesByType['liability-incident'];
  }

  get validSeverities(): readonly string[] {
    return this.incidentMetadata.severities;
  }
}
