import type { RecordOf } from '@core/store/record-types';
import type { Maybe } from '@lib/values/presence';

const FLAGS = { corvane: 'isCorvane', estrant: 'isEstrant', pellmar: 'isPellmar' } as const;

export type Firm = keyof typeof FLAGS;

export function isSupplierOf(firm: Firm, supplier: Maybe<RecordOf<'material-supplier'>>): boolean {
  return supplier?.[FLAGS[firm]] ?? false;
}

/** Returns the firm to which an export page belongs. The name of the page begins with the firm's name. */
export function firmOfPage(routeName: string): Firm | undefined {
  return (Object.keys(FLAGS) as Firm[]).find((firm) => routeName.includes(`.${firm}-`));
}
