import { Masking } from '@data/masking/masking';
import { formatNumber } from '@lib/numbers/format-number';
import { getBestUrl } from '@records/attachments/best-url';
import { isImageFile } from '@records/attachments/file-names';
import { Badge } from '@ui/badges/badge';
import { ErrorMessage } from '@ui/errors/error-message';
import { useMedia } from '@ui/layout/use-media';
import { ImageViewer } from '@ui/media/image-viewer';
import { StatusBadge } from '@ui/status/status-badge';
import { DataTable } from '@ui/tables/data-table';
import { DO_NOT_EXPORT } from '@ui/tables/do-not-export';
import { tickColumn } from '@ui/tables/tick-column';
import { observer } from 'mobx-react-lite';
import type { ApprovalsState } from './approvals-state';
import { DRIVER_COLUMN, LAST_CHANGE_COLUMN, TIMES_COLUMN, WORK_COLUMNS } from './card-columns';
import { CardReview } from './card-review';
import type { ApprovalCard } from './records/approval-card';

interface Props {
  state: ApprovalsState;
  isShowingAttachments: boolean;
}

export const ApprovalsTable = observer(function ApprovalsTable({ state, isShowingAttachments }: Props) {
  const rows = state.filteredTimeCards;
  const isPhone = useMedia().isXs;

  return (
    <DataTable
      title="Time Cards"
      isTitleHidden
      isExportable
      rows={rows}
      rowOptions={(card) => ({ tone: state.refusals.has(card) ? 'red' : undefined })}
      details={{ labelOf: ({ id }) => `time card ${id}`, render: (card) => <CardReview card={card} /> }}
      columns={[
        tickColumn({ selection: state.selection, nameOf: (card) => `time card ${card.id}` }),
        DRIVER_COLUMN,
        // A phone has no room for a third column, and the status must be in view.
        isPhone
          ? {
              ...TIMES_COLUMN,
              cell: (card) => (
                <>
                  {TIMES_COLUMN.cell?.(card)}
                  <div className={DO_NOT_EXPORT}>
                    <CardStatus card={card} state={state} />
                  </div>
                </>
              ),
            }
          : TIMES_COLUMN,
        {
          header: 'Status',
          isWideOnly: true,
          value: (card) => card.status,
          cell: (card) => <CardStatus card={card} state={state} />,
        },
        ...WORK_COLUMNS,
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

const CardStatus = observer(function CardStatus({
  card,
  state,
}: {
  card: ApprovalCard;
  state: ApprovalsState;
}) {
  return (
    <div className="flex max-w-28 flex-wrap gap-1 whitespace-normal sm:max-w-48">
      <StatusBadge status={card.status} />
      {card.isInvoiced && <Badge>{card.isToBeBilled ? 'Partly invoiced' : 'Invoiced'}</Badge>}
      {card.missingRate && <Badge tone="red">{card.missingRate}</Badge>}
      {state.refusals.get(card)?.map((error) => (
        <p key={error.detail} role="alert" className="w-full text-xs text-danger-ink">
          <ErrorMessage error={error} />
        </p>
      ))}
    </div>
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
