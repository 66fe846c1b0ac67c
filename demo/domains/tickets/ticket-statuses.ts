import { resource } from '@demo/engine/resource';
import { statusActions } from '@demo/engine/status-actions';

const ACTIONS = {
  'material-transaction-submissions': { from: ['editing', 'rejected', 'unmatched'], to: 'submitted' },
  'material-transaction-acceptances': { from: ['submitted'], to: 'accepted' },
  'material-transaction-rejections': { from: ['editing', 'submitted', 'accepted'], to: 'rejected' },
  'material-transaction-denials': { from: ['submitted', 'rejected'], to: 'denied' },
  'material-transaction-invalidations': {
    from: ['editing', 'submitted', 'accepted', 'rejected', 'unmatched'],
    to: 'invalidated',
  },
};

export const ticketActions = statusActions({
  subject: 'material-transaction',
  history: 'material-transaction-status-changes',
  actions: ACTIONS,
});

export const ticketStatuses = resource('material-transactions', {
  defaults: { status: 'editing' },
  meta: {
    new_status_options: (ticket) =>
      Object.values(ACTIONS).flatMap(({ from, to }) => (from.includes(ticket.text('status')) ? [to] : [])),
  },
});
