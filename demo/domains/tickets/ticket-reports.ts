import { resource } from '@demo/engine/resource';

interface TruckerConfig {
  id: number | string;
}

export const ticketReports = resource('ticket-reports', {
  filters: { broker: 'ticket-report-type.broker' },
});

/** Adds the truckers' names, because clients send only their ids. */
export const ticketReportTypes = resource('ticket-report-types', {
  onUpdate(type, { db }) {
    const configs = type.get('truckers-config') as readonly TruckerConfig[];
    type.set({
      'truckers-config': configs.map((config) => ({
        ...config,
        company_name: db.find('truckers', String(config.id))?.text('company-name'),
      })),
    });
  },
});
