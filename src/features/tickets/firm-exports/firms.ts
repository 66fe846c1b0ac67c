import type { RecordOf } from '@core/store/record-types';
import type { Maybe } from '@lib/values/presence';

const FLAGS = { corvane: 'isCorvane', estrant: 'isEstrant', pellmar: 'isPellmar' } as const;

export type Firm = keyof typeof FLAGS;

export function isSupplierOf(firm: Firm, supplier: Maybe<RecordOf<'material-supplier'>>): boolean {
  return supplier?.[FLAGS[firm]] ?? false;
}

/** Each firm's file has a page that begins with its name. */
export function firmOfPage(routeName: string): Firm | undefined {
  return (Object.keys(FLAGS) as Firm[]).find((firm) => routeName.includes(`.${firm}-`));
}
