import { seed } from '@demo/engine/seed';
import { foremenOf, membersOf } from './members';
import { peopleSeed } from './people.seed';

/** Adds the certifications of truckers and people, and those that the developer requires. */
export const qualificationsSeed = seed('qualifications', [peopleSeed], ({ db, calendar, random }) => {
  const types = [
    ['Certificate of Insurance', true],
    ['Disadvantaged Business Enterprise', true],
    ['Signed Hauling Agreement', false],
  ].map(([name, expires]) =>
    db.add('certification-types', {
      name,
      broker: 1,
      'requires-expiration': expires,
      'can-apply-to': 'Trucker',
      'can-be-requirement-of': ['Broker', 'Developer', 'Project', 'Job'],
    }),
  );
  db.add('certification-requirements', {
    'certification-type': types[0],
    'required-by': 'Developer|1',
    'period-start': calendar.at(-180),
  });
  db.add('certification-requirements', { 'certification-type': types[2], 'required-by': 'Broker|1' });

  for (const trucker of db.where('truckers', { broker: 1 })) {
    for (const [index, type] of types.entries()) {
      if (index > 0 && trucker.id !== '1' && random.chance(0.5)) continue;

      const age = random.integer(20, 350);
      const certification = db.add('certifications', {
        'certification-type': type,
        certifies: trucker,
        status: index === 0 ? 'approved' : random.pick(['approved', 'submitted', 'editing']),
        'effective-at': calendar.at(-age),
        'expires-at': type.flag('requires-expiration') ? calendar.at(365 - age) : null,
      });

      if (index === 0) {
        db.add('file-attachments', {
          'attached-to': certification,
          'file-name': 'certificate-of-insurance.jpg',
          'object-key': `certification-${certification.id}`,
          'created-at': calendar.at(-age, '09:15'),
          'created-by': trucker.one('default-operations-contact'),
        });
      }
    }

    db.add('trucker-insurances', {
      trucker,
      'company-name': 'Great Plains Freight Mutual',
      'contact-name': 'Lorna Whitcomb',
      'phone-number': '+13315550150',
    });
  }

  db.add('trucker-referrals', {
    trucker: 5,
    user: 4,
    'referred-on': calendar.day(-45),
    'trucker-first-shift-bonus-amount': 250,
    'truck-first-shift-bonus-amount': 100,
    notes: 'Hauled with us on the Route 31 job.',
  });

  for (const user of foremenOf(db.get('customers', 1))) {
    for (const classification of random.sample(db.all('user-credential-classifications'), 2)) {
      const age = random.integer(30, 800);
      db.add('user-credentials', {
        user,
        'user-credential-classification': classification,
        'issued-on': calendar.day(-age),
        'expires-on': calendar.day(730 - age),
      });
    }
  }

  const developer = db.get('developers', 1);
  for (const user of membersOf(developer, 'Inspector')) {
    db.add('developer-certified-weighers', {
      developer,
      user,
      number: `W-${random.integer(1000, 9999)}`,
      'is-active': true,
    });
  }
  db.add('developer-reference-types', {
    developer,
    name: 'Contract Number',
    'subject-types': ['Project', 'JobProductionPlan'],
  });
  db.add('developer-reference-types', {
    developer,
    name: 'Section Number',
    'subject-types': ['JobProductionPlan'],
  });

  const classification = db.add('developer-trucker-certification-classifications', {
    developer,
    name: 'Small Local Business',
  });
  for (const [trucker, multiplier] of [
    [1, 1],
    [3, 0.6],
  ]) {
    db.add('developer-trucker-certifications', {
      developer,
      classification,
      trucker,
      'default-multiplier': multiplier,
      'start-on': calendar.day(-120),
      'end-on': calendar.day(245),
    });
  }
});
