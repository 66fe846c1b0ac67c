import { resource } from '@demo/engine/resource';
import { classify } from '@lib/text/casing';
import { membersOf } from '../people/members';

// The filters behind the counts of what waits for a user.

export const dueActionItems = resource('action-items', {
  // The engine skips blank filters. A blank `due-on` asks for the items without a due date, so this rule handles it.
  isVisible: (item, { filters }) => filters.get('due-on') !== '' || item.get('due-on') === null,
});

export const lateShifts = resource('tender-job-schedule-shifts', {
  filters: {
    'tender-type': (shift, { list }) =>
      list.includes(classify(shift.one('tender')?.type.replace(/s$/, '') ?? '')),
    // A request that names no organization counts the shifts of all organizations that the user works for.
    'without-ready-to-work-service-event': (shift, { isTrue }, { user }) =>
      shift.many('service-events').every((event) => event.text('kind') !== 'ready_to_work') === isTrue &&
      (user.flag('is-admin') ||
        ['buyer', 'seller'].some((side) =>
          shift.many(`tender.${side}`).some((organization) => membersOf(organization).includes(user)),
        )),
  },
});
