import type { Row } from '@demo/database/row';
import { resource } from '@demo/engine/resource';
import { tonsOfTickets } from './tickets';

/** Returns the words that text recognition finds on a paper ticket. */
export function readingOf(ticket: Row, tons = tonsOfTickets([ticket])) {
  const words = ['TICKET', ticket.text('ticket-number'), 'NET', 'TONS', tons.toFixed(2)];
  return { Blocks: words.map((text, index) => ({ BlockType: 'WORD', Text: text, Confidence: 99 - index })) };
}

export const photoReadings = resource('file-attachments', {
  meta: { textraction_data: (file) => file.get('_reading') ?? null },
});

/** A newly read photo always agrees with its ticket. */
export const textractions = resource('textractions', {
  required: ['textractable', 'service-name'],
  onCreate(request) {
    const photo = request.one('textractable');
    const ticket = photo?.one('attached-to');
    const data = ticket?.is('material-transactions') ? readingOf(ticket) : null;

    photo?.set({ _reading: data });
    request.set({ 'is-ok': data !== null, data });
  },
});
