import { resource } from '@demo/engine/resource';
import { sortBy } from '@lib/lists/sort-by';

export const driversShifts = resource('tender-job-schedule-shifts', {
  filters: {
    'expects-time-cards': 'is-expecting-time-card',
    'with-seller-operations-contact-assigned-or-drafted': (shift, { isTrue }) =>
      Boolean(shift.one('seller-operations-contact') ?? shift.one('seller-operations-contact-draft')) ===
      isTrue,
  },
  meta: {
    ready_to_work: (shift) => shift.one('ready-to-work')?.get('occurred-at') ?? null,
    last_material_transaction_at: (shift) =>
      sortBy(shift.many('material-transactions'), (ticket) => ticket.text('transaction-at'))
        .at(-1)
        ?.get('transaction-at') ?? null,
    position_in_planned_loadout(shift) {
      const planned = shift.one('job-schedule-shift');
      const line = sortBy(shift.many('job-schedule-shift.job.job-schedule-shifts'), (each) =>
        each.text('start-at'),
      );

      return planned ? line.indexOf(planned) + 1 : null;
    },
  },
});

export const truckersOfDrivers = resource('trucker-memberships', {
  declares: { relationships: [{ key: 'trucker', target: 'truckers', isMany: false }] },
  computed: { trucker: (membership) => membership.one('organization') },
});
