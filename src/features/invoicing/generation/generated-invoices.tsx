import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { useComputedTask } from '@core/views/use-computed-task';
import { QueryAll } from '@data/loading/query-all';
import type { PartyType } from '@features/invoicing/lists/invoicing-party';
import { invoiceLink } from '@features/time-cards/card-lists/invoice-link';
import { uniq } from '@lib/lists/uniq';
import { joinPresent } from '@lib/text/join';
import { isJsonObject } from '@lib/values/objects';
import { standingInvoices } from '@records/invoices/standing-invoices';
import { CardRow } from '@ui/cards/card-row';
import { TextLink } from '@ui/navigation/text-link';
import { Loaded } from '@ui/states/loaded';
import { observer } from 'mobx-react-lite';

interface Props {
  generation: RecordOf<'invoice-generation'>;
  party: PartyType;
}

/** The key of the invoices' ids in a run's results. */
export const RESULTING_INVOICES = 'invoice_ids';

function resultingIds({ generationResults: results }: Props['generation']): string[] {
  const ids = isJsonObject(results) ? results[RESULTING_INVOICES] : undefined;

  return Array.isArray(ids) ? ids.map(String) : [];
}

/**
 * Names the truckers that a run bills for, and links its invoices. If the run was for chosen cards, these are the invoices that
 * have the cards now.
 */
export const GeneratedInvoices = observer(function GeneratedInvoices({ generation, party }: Props) {
  const queryAll = useService(QueryAll);
  const cardIds = (generation.timeCardIds ?? []).map(String);
  const invoiceIds = resultingIds(generation);

  const generated = useComputedTask([cardIds, invoiceIds, generation.isProcessing], function* (): Flow<{
    truckers: (string | null | undefined)[];
    invoices: RecordOf<'invoice'>[];
  }> {
    if (cardIds.length > 0) {
      const cards = yield* queryAll.byIds('time-card', cardIds, { include: 'trucker,invoices' });

      return {
        truckers: cards.map(({ trucker }) => trucker?.companyName),
        invoices: standingInvoices(uniq(cards.flatMap((card) => card.invoices))),
      };
    }
    const invoices = yield* queryAll.byIds('invoice', invoiceIds, { include: 'seller', sort: 'id' });

    return {
      truckers: invoices.map(({ seller }) => (seller?.isA('trucker') ? seller.companyName : null)),
      invoices,
    };
  });

  if (cardIds.length === 0 && invoiceIds.length === 0) return null;

  return (
    <Loaded from={generated}>
      {({ truckers, invoices }) => (
        <>
          <CardRow label="Truckers">{joinPresent(uniq(truckers), ', ')}</CardRow>
          <CardRow label="Invoices">
            {invoices.length > 0 && (
              <span className="flex flex-wrap gap-x-3">
                {invoices.map((invoice) => (
                  <TextLink key={invoice.id} {...invoiceLink(invoice, party)}>
                    #{invoice.id}
                  </TextLink>
                ))}
              </span>
            )}
          </CardRow>
        </>
      )}
    </Loaded>
  );
});
