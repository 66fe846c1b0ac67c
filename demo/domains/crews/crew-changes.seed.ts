import { seed } from '@demo/engine/seed';
import { addDays, daysApart, firstDayOf } from '@lib/dates/day';
import { isAway, bookingsOf } from './availability';
import { crewRequirementsSeed } from './crew-requirements.seed';

/** Makes the roster as untidy as a real one: second trades, former trades and absences. Nobody is away while they are booked. */
export const crewChangesSeed = seed('crew-changes', [crewRequirementsSeed], ({ db, calendar }) => {
  const classification = (name: string) => db.where('labor-classifications', { name })[0];
  const nextSunday = daysApart(calendar.today, addDays(firstDayOf('week', calendar.today), 7));

  for (const customer of db.all('customers').slice(0, 2)) {
    const laborersOf = (name: string) =>
      db.where('laborers', { organization: customer, 'labor-classification': classification(name) });

    for (const [holder, trade, isActive] of [
      [laborersOf('Operator').at(-1), 'Roller Operator', true],
      [laborersOf('Foreman').at(-1), 'Operator', false],
    ] as const) {
      if (!holder) continue;

      db.add('laborers', {
        user: holder.one('user'),
        organization: customer,
        nickname: holder.get('nickname'),
        'labor-classification': classification(trade),
        'is-active': isActive,
      });
    }

    for (const [type, start, end, description] of [
      [
        'equipments',
        calendar.at(nextSunday - 1),
        calendar.at(nextSunday + 2, '23:59'),
        'In the shop: hydraulic leak',
      ],
      ['laborers', calendar.at(2, '13:00'), calendar.at(2, '16:30'), 'Dentist'],
    ] as const) {
      const free = db
        .where(type, { organization: customer, 'is-active': true })
        .findLast(
          (each) =>
            each.text('group-name') &&
            bookingsOf(each, [start, end]).length === 0 &&
            !isAway(each, [start, end]),
        );
      if (!free) continue;

      db.add('resource-unavailabilities', {
        resource: type === 'laborers' ? free.one('user') : free,
        description,
        'start-at': start,
        'end-at': end,
        'created-by': customer.one('default-operations-contact'),
      });
    }
  }
});
