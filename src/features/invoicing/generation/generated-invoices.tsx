import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import { useComputedTask } from '@core/views/use-computed-task';
import { QueryAll } from '@data/loading/query-all';
import type { PartyType } from '@features/invoicing/lists/invoicing-party';
import { invoiceLink } from '@features/time-cards/card-lists/invoice-link';
import { uniq } from '@lib/lists/uniq';
import { joinPresent } from '@lib/text/join';
import { CardRow } from '@ui/cards/card-row';
import { TextLink } from '@ui/navigation/text-link';
import { Loaded } from '@ui/states/loaded';
import { observer } from 'mobx-react-lite';

interface Props {
  generation: RecordOf<'invoice-generation'>;
  party: PartyType;
}

/** Whose cards a run was given, and the invoices that they are on by now. A run for a whole organization names no cards. */
export const GeneratedInvoices = observer(function GeneratedInvoices({ generation, party }: Props) {
  const queryAll = useService(QueryAll);
  const ids = (generation.timeCardIds ?? []).map(String);
  const cards = useComputedTask([ids, generation.isProcessing], function* () {
    return yield* queryAll.byIds('time-card', ids, { include: 'trucker,invoices' });
  });

  if (ids.length === 0) return null;

  return (
    <Loaded from={cards}>
      {(found) => {
        const invoices = uniq(found.flatMap((card) => card.invoices));

        return (
          <>
            <CardRow label="Trucker">
              {joinPresent(uniq(found.map(({ trucker }) => trucker?.companyName)), ', ')}
            </CardRow>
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
        );
      }}
    </Loaded>
  );
});
