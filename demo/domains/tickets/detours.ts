import { resource } from '@demo/engine/resource';
import { wholeMinutesBetween } from '@lib/dates/instant';
import { tonsOfTickets } from './tickets';

export const diversions = resource('material-transaction-diversions', {
  required: ['material-transaction', 'new-job-site', 'new-delivery-date'],
  computed: {
    'diverted-tons': (diversion) =>
      diversion.get('diverted-tons-explicit') ?? tonsOfTickets(diversion.many('material-transaction')),
  },
});

export const preloads = resource('material-transaction-preloads', {
  required: ['material-transaction', 'trailer'],
  onCreate(preload, { calendar }) {
    const loadedAt = preload.one('material-transaction')?.text('transaction-at') || calendar.now;
    preload.set({
      'preloaded-at': loadedAt,
      'preload-minutes': Math.max(0, wholeMinutesBetween(loadedAt, calendar.now)),
    });
  },
});
