import { seed } from '@demo/engine/seed';
import { organizationsSeed } from '../people/organizations.seed';

/** Name, code, and the classes of each craft. */
const CRAFTS = [
  ['Operating Engineer', 'OE', ['Class 1', 'Class 2', 'Apprentice']],
  ['Laborer', 'LAB', ['General', 'Asphalt Raker']],
  ['Teamster', 'TM', ['Two or Three Axles', 'Four or More Axles']],
] as const;

/** Name, abbreviation, and the craft class in which such people are paid. */
export const LABOR_CLASSIFICATIONS = [
  ['Foreman', 'FM', 'OE-1'],
  ['Operator', 'OP', 'OE-1'],
  ['Roller Operator', 'RO', 'OE-2'],
  ['Laborer', 'LB', 'LAB-2'],
  ['Flagger', 'FL', 'LAB-1'],
] as const;

export const craftsSeed = seed('crafts', [organizationsSeed], ({ db }) => {
  for (const broker of db.all('brokers')) {
    for (const [name, code, classes] of CRAFTS) {
      const craft = db.add('crafts', { name, code, broker });

      for (const [index, className] of classes.entries()) {
        db.add('craft-classes', {
          craft,
          name: className,
          code: `${code}-${index + 1}`,
          'is-valid-for-drivers': name === 'Teamster',
        });
      }
    }
  }

  for (const [name, abbreviation] of LABOR_CLASSIFICATIONS) {
    const isForeman = name === 'Foreman';

    db.add('labor-classifications', {
      name,
      abbreviation,
      'mobilization-method': 'itself',
      'is-time-card-approver': isForeman,
      'is-manager': isForeman,
      'allow-colors': isForeman,
    });
  }
});
