import { asShown, type Seen } from '@data/persistence/recheck';
import { Exports } from '@features/record-controls/exports/exports';
import type { Export } from '@features/record-controls/exports/formatted-file';
import { NewExport, noFormatterYet } from '@features/record-controls/exports/new-export';
import { countOf } from '@lib/text/pluralize';
import type { UserSourcedTicket } from '@records/user-sourced-tickets/user-sourced-ticket';
import { Card } from '@ui/cards/card';
import { Dialog } from '@ui/overlays/dialog';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';

const FORMATTER_TYPE = 'MaterialTransactionsExportFormatter';

interface Props {
  transactions: readonly Seen<UserSourcedTicket>[];
  brokerId: string;
  onClose: () => void;
}

/** Exports the selected tickets with one of the branch's formatters, and lists the files that have any of them. */
export const FormattedExportDialog = observer(function FormattedExportDialog(props: Props) {
  const { transactions, brokerId, onClose } = props;
  // The list behind the dialog may reload. The file must have the tickets that the user has selected.
  const [ids] = useState(() => [...asShown(transactions).keys()]);
  const [newest, setNewest] = useState<Export>();

  return (
    <Dialog
      title="Export with a Formatter"
      description={`${countOf(ids.length, 'ticket')} selected`}
      size="lg"
      onClose={onClose}
    >
      <div className="grid grid-cols-1 gap-4">
        <Card>
          <NewExport
            modelName="material-transactions-export"
            formatterType={FORMATTER_TYPE}
            selectedResources={ids.map((id) => ({ id }))}
            afterSave={setNewest}
            empty={noFormatterYet(FORMATTER_TYPE, 'No formatter for tickets')}
            brokerId={brokerId}
          />
        </Card>
        <Exports modelName="material-transactions-export" resourceIds={ids} {...{ brokerId, newest }} />
      </div>
    </Dialog>
  );
});
