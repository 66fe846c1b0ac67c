import { lazy } from '@core/reactive/lazy';
import { belongsTo, string, boolean, dateTime } from '@core/store/fields';
import type { Rule } from '@core/validation/rule';
import { validates } from '@core/validation/validates';
import { type Validations, validations } from '@core/validation/validations';
import { record } from '@data/records/record';
import { isPresent, type Maybe, presence } from '@lib/values/presence';

/** The kinds of export for which there can be formatters. */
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

/** Finds the function `format` in a formatter's code. The client checks nothing else, because only the server runs the code. */
const DEFINES_FORMAT = /\bfunction\s+format\s*\(|\bformat\s*=[^=]/;

/** A script that turns tickets, time sheets and so on into a file for an organization's own software. The server runs it. */
export class OrganizationFormatter extends record('organization-formatter', {
  description: string,
  formatterFunction: string({ default: DEFAULT_FORMATTER_FUNCTION }),
  formatterType: string<(typeof FORMATTER_TYPES)[number]['type']>(),
  status: string<'active' | 'inactive'>({ default: 'active' }),
  /** Whether other formatters use this code. It then needs no function `format`. */
  isLibrary: boolean,
  createdAt: dateTime({ readOnly: true }),
  updatedAt: dateTime({ readOnly: true }),
  organization: belongsTo('organization', { polymorphic: true }),
}) {
  get name() {
    return presence(this.description) ?? 'Unnamed Formatter';
  }

  get hasFormatterFunction() {
    return isPresent(this.formatterFunction);
  }

  /** Whether users can choose this formatter for an export. A library needs a function `format` for that. */
  get canMakeFiles(): boolean {
    return !this.isLibrary || DEFINES_FORMAT.test(this.formatterFunction ?? '');
  }

  @lazy get validations(): Validations {
    return validations(this, () => ({
      description: validates.presence(),
      organization: validates.belongsTo(),
      formatterType: validates.presence(),
      formatterFunction: [validates.presence(), formatRule(this)],
    }));
  }
}

/** Demands the function `format`, which the server calls. A library needs none. */
export function formatRule({ isLibrary }: { isLibrary: Maybe<boolean> }): Rule | false {
  return (
    !isLibrary &&
    validates.format({
      regex: DEFINES_FORMAT,
      message: 'Must define a function named format',
      allowBlank: true,
    })
  );
}
