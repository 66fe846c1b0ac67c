import { seed } from '@demo/engine/seed';
import { addPerson } from '../people/add-person';
import { addMember, foremenOf } from '../people/members';
import { peopleSeed } from '../people/people.seed';
import { craftsSeed, LABOR_CLASSIFICATIONS } from './crafts.seed';

/** Each foreman leads a crew with one person of every classification. */
export const laborersSeed = seed('laborers', [peopleSeed, craftsSeed], ({ db, calendar }) => {
  for (const customer of db.all('customers')) {
    const craftClasses = db
      .all('craft-classes')
      .filter((row) => row.one('craft.broker') === customer.one('broker'));
    const [businessUnit] = db
      .where('business-unit-customers', { customer })
      .flatMap((link) => link.many('business-unit'));

    for (const [index, foreman] of foremenOf(customer).entries()) {
      for (const [title, , craftCode] of LABOR_CLASSIFICATIONS) {
        const user = title === 'Foreman' ? foreman : addPerson(db);
        if (user !== foreman)
          addMember(customer, user, { title, 'external-employee-id': `E${1000 + Number(user.id)}` });

        const laborer = db.add('laborers', {
          user,
          organization: customer,
          nickname: user.text('name'),
          'group-name': `Crew ${index + 1}`,
          'labor-classification': db.where('labor-classifications', { name: title })[0],
          'craft-class': craftClasses.find((row) => row.text('code') === craftCode),
        });

        if (businessUnit) db.add('business-unit-laborers', { laborer, 'business-unit': businessUnit });
      }
    }
  }

  // The first customer's last flagger. No plan needs them on these days.
  const away = db.where('laborers', { organization: 'Customer|1' }).at(-1)?.one('user');

  for (const [first, last, description] of [
    [3, 4, 'Vacation'],
    [6, 6, 'Flagger recertification'],
  ] as const) {
    db.add('resource-unavailabilities', {
      resource: away,
      description,
      'start-at': calendar.at(first),
      'end-at': calendar.at(last, '23:59'),
      'created-by': db.get('customers', 1).one('default-operations-contact'),
    });
  }
});
