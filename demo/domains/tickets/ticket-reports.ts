import { resource } from '@demo/engine/resource';
import { parse } from 'csv-parse/sync';

interface TruckerConfig {
  id: number | string;
}

/**
 * Reads an uploaded file with comma-separated values, whatever its type. Its first line names the columns, such as "ticket_number" and
 * "tons".
 */
export const ticketReports = resource('ticket-reports', {
  filters: { broker: 'ticket-report-type.broker' },
  onCreate(report) {
    const lines = tableIn(Buffer.from(report.text('file') ?? '', 'base64').toString());
    if (lines.length > 1) report.set({ 'transform-result': { headers: lines[0], rows: lines.slice(1) } });
    else report.set({ 'transform-error': 'The file has no table.' });
  },
});

function tableIn(text: string): string[][] {
  try {
    return parse(text, { skip_empty_lines: true, trim: true });
  } catch {
    return [];
  }
}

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
