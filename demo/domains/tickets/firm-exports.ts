import type { Row } from '@demo/database/row';
import type { Context } from '@demo/engine/context';
import { resource } from '@demo/engine/resource';
import { isHauledFromJob } from '../plans/segments';
import { tonsOfTickets } from './tickets';

const CORVANE_WRITING_TIME = 7000;

interface Wanted {
  from: string;
  until: string;
  isIncluded?: (ticket: Row) => boolean;
}

function linesOf({ db, calendar }: Context, { from, until, isIncluded = () => true }: Wanted): string[] {
  return db
    .all('material-transactions')
    .filter((ticket) => {
      const day = calendar.dayOf(ticket.text('transaction-at'));
      return day >= from && day <= until && isIncluded(ticket);
    })
    .map((ticket) => `${ticket.text('ticket-number')},${tonsOfTickets([ticket])}`);
}

const fileOf = (lines: readonly string[]) => ['Ticket,Tons', ...lines].join('\r\n');

/** The tickets of some sale dates and locations. A location is known by its id, or by its number with the firm. */
function viewpointLines(file: Row, context: Context): string[] {
  const locations = (file.get('location-ids') as unknown[]).map(String);

  return linesOf(context, {
    from: file.text('sale-date-min'),
    until: file.text('sale-date-max'),
    isIncluded(ticket) {
      const site = ticket.one('material-site');
      const numbers = [site?.id, site?.text('external-material-site-id')];
      return locations.length === 0 || locations.some((location) => numbers.includes(location));
    },
  });
}

const location = (id: number, description: string) => ({ 'location-id': id, description });

/** The tickets of some firms in the layouts of their bookkeeping. */
export const firmExports = [
  resource('estrant-zerith-viewpoint-ticket-exports', {
    topMeta: ({ db }) => ({
      locations: db.all('material-sites').map((site) => location(Number(site.id), site.text('name'))),
    }),
    onCreate: (file, context) => void file.set({ csv: fileOf(viewpointLines(file, context)) }),
  }),

  resource('pellmar-zerith-viewpoint-ticket-exports', {
    topMeta: ({ db }) => {
      const locations = db
        .all('material-sites')
        .map((site) => location(Number(site.text('external-material-site-id')), site.text('name')));

      return {
        'qzk-locations': locations.slice(0, 2),
        'vendor-locations': locations.slice(2),
        'qzk-template-names': ['qzRAZAsphalt', 'qzRAZAggregate'],
        'vendor-template-names': ['Vendor Tickets'],
      };
    },
    onCreate(file, context) {
      const lines = viewpointLines(file, context);
      file.set({ csv: file.get('omit-header-row') ? lines.join('\r\n') : fileOf(lines) });
    },
  }),

  ...(['inbound', 'outbound'] as const).map((direction) =>
    resource(`corvane-${direction}-material-transaction-exports`, {
      topMeta: () => ({
        'default-to-addresses': ['tickets@corvane.example.com', 'scales@corvane.example.com'],
      }),
      onCreate(file, context) {
        const day = file.text('transaction-date');
        const isIncluded = (ticket: Row) =>
          isHauledFromJob(ticket.one('material-type')) === (direction === 'inbound');

        context.later(CORVANE_WRITING_TIME, () =>
          file.set({ csv: fileOf(linesOf(context, { from: day, until: day, isIncluded })) }),
        );
      },
    }),
  ),
];
