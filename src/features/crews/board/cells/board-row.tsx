import { derived } from '@core/reactive/derived';
import { useLink } from '@core/router/use-link';
import { joinPresent } from '@lib/text/join';
import { TextLink } from '@ui/navigation/text-link';
import { NearView } from '@ui/scrolling/near-view';
import { observer } from 'mobx-react-lite';
import { useCrewBoard } from '../board-context';
import { type BoardRow, isCrewRow, rowLink } from '../rows/row-rules';
import { BoardCell } from './board-cell';
import { OpenActionItems } from './open-action-items';

const ROW_HEIGHT = 56;

export const BoardRowView = observer(function BoardRowView({ row }: { row: BoardRow }) {
  const { viewport, drag, highlight } = useCrewBoard();
  const isKept = derived(
    () => (drag.cargo?.kind === 'plan' && drag.cargo.row === row) || highlight.place?.row === row,
  );

  return (
    <NearView height={ROW_HEIGHT} placeholder={row.title ?? 'Unnamed'} isKept={isKept}>
      <div className="grid min-h-14 grid-cols-(--columns) border-t">
        <RowTitle row={row} />
        {viewport.drawnDays.map(({ day, column }) => (
          <BoardCell key={day} {...{ row, day, column }} />
        ))}
      </div>
    </NearView>
  );
});

const RowTitle = observer(function RowTitle({ row }: { row: BoardRow }) {
  const link = rowLink(row);
  const isLinked = !!useLink(link ?? {}) && !!link;
  const details = isCrewRow(row)
    ? [row.classificationName, row.subTitle]
    : ['subTitle' in row ? row.subTitle : null];
  const title = row.title ?? 'Unnamed';

  return (
    <div className="sticky left-0 z-2 min-w-0 border-r bg-surface px-3 py-2">
      <p className="truncate font-medium" title={title}>
        {isLinked ? <TextLink {...link}>{title}</TextLink> : title}
      </p>
      <p className="truncate text-xs text-ink-muted">{joinPresent(details, ' · ')}</p>
      {'actionItems' in row && <OpenActionItems items={row.actionItems} />}
    </div>
  );
});
