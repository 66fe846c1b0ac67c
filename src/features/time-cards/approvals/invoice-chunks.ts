import { chunk } from '@lib/lists/chunk';
import { groupToMap } from '@lib/lists/group-by';
import type { Maybe } from '@lib/values/presence';

const CARDS_PER_GENERATION = 10;

interface Grouping {
  groupDailyInvoiceByJobNumber?: Maybe<boolean>;
  invoicesGroupedByTimeCardStartDate?: Maybe<boolean>;
}

/** Splits one trucker's cards into a list of ids for each invoice run. The trucker's setting comes before the branch's. */
export function invoiceChunks(
  cards: readonly { id: string; jobNumber: Maybe<string>; startOn: Maybe<string> }[],
  trucker: Grouping,
  branch: Grouping,
): string[][] {
  const isByJobNumber =
    trucker.groupDailyInvoiceByJobNumber ||
    (!trucker.invoicesGroupedByTimeCardStartDate && branch.groupDailyInvoiceByJobNumber);
  const groups = groupToMap(cards, (card) => (isByJobNumber ? card.jobNumber : card.startOn) ?? '');

  return [...groups.values()].flatMap((group) =>
    chunk(
      group.map(({ id }) => id),
      CARDS_PER_GENERATION,
    ),
  );
}
