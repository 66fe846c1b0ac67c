import { Masking } from '@data/masking/masking';
import { formatNumber } from '@lib/numbers/format-number';
import { getBestUrl } from '@records/attachments/best-url';
import { isImageFile } from '@records/attachments/file-names';
import { Badge } from '@ui/badges/badge';
import { ErrorMessage } from '@ui/errors/error-message';
import { ImageViewer } from '@ui/media/image-viewer';
import { StatusBadge } from '@ui/status/status-badge';
import { DataTable } from '@ui/tables/data-table';
import { tickColumn } from '@ui/tables/tick-column';
import { observer } from 'mobx-react-lite';
import { ApprovalsState } from './approvals-state';
import { CARD_COLUMNS, LAST_CHANGE_COLUMN } from './card-columns';
import { ApprovalCard } from './records/approval-card';

interface Props {
  state: ApprovalsState;
  isShowingAttachments: boolean;
}

export const ApprovalsTable = observer(function ApprovalsTable({ state, isShowingAttachments }: Props) {
  const rows = state.filteredTimeCards;

  return (
    <DataTable
      title="Time Cards"
      isTitleHidden
      isExportable
      rows={rows}
      rowOptions={(card) => ({ tone: state.refusals.has(card) ? 'red' : undefined })}
      columns={[
        tickColumn({ selection: state.selection, nameOf: (card) => `time card ${card.id}` }),
        ...CARD_COLUMNS,
        {
          header: 'Quantities',
          isWideOnly: true,
          cell: (card) =>
            card.serviceTypeUnitOfMeasureQuantities.map((line) => (
              <div key={line.id} className={line.isApplied ? undefined : 'text-ink-subtle'}>
                {formatNumber(line.quantity ?? 0, { precision: 2 })}{' '}
                <span className="text-xs text-ink-muted">{line.label}</span>{' '}
              </div>
            )),
        },
        {
          header: 'Status',
          value: (card) => card.status,
          cell: (card) => (
            <>
              <StatusBadge status={card.status} /> {card.isInvoiced && <Badge>Invoiced</Badge>}{' '}
              {card.lacksRate && <Badge tone="red">No rate</Badge>}
              {state.refusals.get(card)?.map((error) => (
                <p
                  key={error.detail}
                  role="alert"
                  className="mt-1 w-48 text-xs whitespace-normal text-danger-ink"
                >
                  <ErrorMessage error={error} />
                </p>
              ))}
            </>
          ),
        },
        LAST_CHANGE_COLUMN,
        {
          header: 'Photos',
          hidden: !isShowingAttachments,
          ignoreInDocExport: true,
          cell: (card) => <Photos card={card} />,
        },
      ]}
    />
  );
});

const Photos = observer(function Photos({ card }: { card: ApprovalCard }) {
  return (
    <div className="flex gap-2">
      {card.fileAttachments.map(({ id, fileName, objectKey }) => {
        const src =
          isImageFile(fileName) && card.use(Masking).shown('image', getBestUrl(card.app, objectKey, true));

        return src && <ImageViewer key={id} src={src} alt={fileName ?? 'Photo'} />;
      })}
    </div>
  );
});
