import { lazy } from '@core/reactive/lazy';
import { hasMany, json, number, string, set } from '@core/store/fields';
import { validates } from '@core/validation/validates';
import { type Validations, validations } from '@core/validation/validations';
import { record } from '@data/records/record';
import { checkNatures } from '../validators/incident-rules';
import { Incident } from './incident';

export class SafetyIncident extends record(
  'safety-incident',
  {
    natures: set<string>(),
    severity: string,
    netImpactTons: number,
    /** Null if nobody has said. */
    didStopWork: json<boolean>({ default: false }),
    incidentParticipants: hasMany('incident-participant'),
  },
  { extends: Incident },
) {
  @lazy get validations(): Validations {
    return validations(this, () => ({
      natures: validates.inline(() => checkNatures(this)),
      severity:
        this.validSeverities.length > 0 &&
        validates.inclusion({ in: this.validSeverities, allowBlank: true }),
    }));
  }

  get validNatures(): readonly string[] | undefined {
    return this.incidentMetadata.naturesByType['safety-incident'];
  }

  get validSeverities(): readonly string[] {
    return this.incidentMetadata.severities;
  }
}
