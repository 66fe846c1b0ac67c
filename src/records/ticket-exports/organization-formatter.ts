import { lazy } from '@core/reactive/lazy';
import { belongsTo, string, boolean, dateTime } from '@core/store/fields';
import { validates } from '@core/validation/validates';
import { type Validations, validations } from '@core/validation/validations';
import { record } from '@data/records/record';
import { presence } from '@lib/values/presence';

/** The kinds of export that a formatter can serve. */
export const FORMATTER_TYPES = [
  { label: 'Invoices Batch', type: 'OrganizationInvoicesBatchFormatter' },
  { label: 'Time Sheets', type: 'TimeSheetsExportFormatter' },
  { label: 'Project Actuals', type: 'ProjectActualsExportFormatter' },
  { label: 'Material Transactions', type: 'MaterialTransactionsExportFormatter' },
] as const;

const DEFAULT_FORMATTER_FUNCTION = `function format(line_items) {
  return {
    code: 200,
    data: {
      file_body: JSON.stringify(line_items),
    },
  };
}
`;

/** Only the server runs the text, so all that is checked here is that it has its entry point. */
const DEFINES_FORMAT = /\bfunction\s+format\s*\(|\bformat\s*=[^=]/;

/** A script with which the server turns an export's line items into a file for an organization's own systems. */
export class OrganizationFormatter extends record('organization-formatter', {
  description: string,
  formatterFunction: string({ default: DEFAULT_FORMATTER_FUNCTION }),
  formatterType: string<(typeof FORMATTER_TYPES)[number]['type']>(),
  status: string<'active' | 'inactive'>({ default: 'active' }),
  /** Shared code for other formatters, which may well have no `format` of its own. */
  isLibrary: boolean,
  createdAt: dateTime({ readOnly: true }),
  updatedAt: dateTime({ readOnly: true }),
  organization: belongsTo('organization', { polymorphic: true }),
}) {
  get name() {
    return presence(this.description) ?? 'Unnamed Formatter';
  }

  /** Library code that only helps other formatters makes none. */
  get canMakeFiles(): boolean {
    return !this.isLibrary || DEFINES_FORMAT.test(this.formatterFunction ?? '');
  }

  @lazy get validations(): Validations {
    return validations(this, () => ({
      description: validates.presence(),
      organization: validates.belongsTo(),
      formatterType: validates.presence(),
      formatterFunction: this.isLibrary
        ? validates.presence()
        : validates.format({ regex: DEFINES_FORMAT, message: 'Must define a function named format' }),
    }));
  }
}
