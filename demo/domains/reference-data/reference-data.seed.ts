import { seed } from '@demo/engine/seed';
import { branchListsSeed } from '../people/branch-lists.seed';

export const branchCredentialsSeed = seed('branch-credentials', [branchListsSeed], ({ db }) => {
  for (const [name, issuer, description] of [
    ["Commercial Driver's License", 'Secretary of State', 'Class A or B, with air brakes.'],
    ['Quarry Site Safety', 'Fox Valley Safety Institute', 'Needed to load at any pit or quarry.'],
  ]) {
    db.add('user-credential-classifications', {
      name,
      description,
      'issuer-name': issuer,
      organization: 'Broker|1',
    });
  }
});

export const lineItemClassificationsSeed = seed('line-item-classifications', [], ({ db }) => {
  for (const [name, description, subjectTypes] of [
    ['Pre-Trip Inspection', 'Checking the truck before the first load.', ['DriverDay']],
    ['Travel', 'Between the yard and the job site.', ['DriverDay', 'LaborRequirement']],
    ['Standby', 'On site and ready, but not working.', ['EquipmentRequirement', 'LaborRequirement']],
  ] as const) {
    db.add('time-sheet-line-item-classifications', { name, description, 'subject-types': [...subjectTypes] });
  }
});
