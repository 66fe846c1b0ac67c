import { belongsTo, boolean } from '@core/store/fields';
import { record } from '@data/records/record';

/** A kind of credential that a person needs to fill a crew requirement. */
export class CrewRequirementCredentialClassification extends record(
  'crew-requirement-credential-classification',
  {
    isRecentlyCreated: boolean({ default: false, clientOnly: true }),
    crewRequirement: belongsTo('crew-requirement', { polymorphic: true }),
    credentialClassification: belongsTo('user-credential-classification'),
  },
) {}
