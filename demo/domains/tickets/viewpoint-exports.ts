import { resource } from '@demo/engine/resource';
import { tonsOfTickets } from './tickets';

/** One firm's tickets in the layout of its bookkeeping. */
export const viewpointExports = resource('estrant-zerith-viewpoint-ticket-exports', {
  topMeta: ({ db }) => ({
    locations: db
      .all('material-sites')
      .map((site) => ({ 'location-id': site.id, description: site.text('name') })),
  }),
  onCreate(file, { db, calendar }) {
    const locations = (file.get('location-ids') as unknown[]).map(String);
    const lines = db
      .all('material-transactions')
      .filter((ticket) => {
        const day = calendar.dayOf(ticket.text('transaction-at'));
        const site = ticket.one('material-site')?.id ?? '';
        return (
          day >= file.text('sale-date-min') &&
          day <= file.text('sale-date-max') &&
          (locations.length === 0 || locations.includes(site))
        );
      })
      .map((ticket) => `${ticket.text('ticket-number')},${tonsOfTickets([ticket])}`);

    file.set({ csv: ['Ticket,Tons', ...lines].join('\r\n') });
  },
});
