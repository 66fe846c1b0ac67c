import { resource } from '@demo/engine/resource';

export const ticketReports = resource('ticket-reports', {
  filters: { broker: 'ticket-report-type.broker' },
});
