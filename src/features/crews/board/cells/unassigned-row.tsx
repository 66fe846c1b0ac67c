import { Btn } from '@ui/buttons/btn';
import { observer } from 'mobx-react-lite';
import { useCrewBoard } from '../board-context';
import { BoardCell } from './board-cell';

const WHAT = {
  crew: 'Open, or held by others',
  project: 'Without a project',
  'material-site': 'Without a site',
};

/** Shows the plans that belong to no row. Dropping a plan here changes only its day. */
export const UnassignedRow = observer(function UnassignedRow() {
  const { viewport, screen, cells } = useCrewBoard();
  const context = screen.context as keyof typeof WHAT;

  return (
    <div className="grid min-h-14 grid-cols-(--columns) border-t bg-sunken">
      <div className="sticky left-0 z-2 min-w-0 border-r bg-sunken px-3 py-2">
        <p className="font-medium">Unassigned</p>
        <p className="truncate text-xs text-ink-muted">{WHAT[context]}</p>
        {cells.isShowingAllUnassigned && (
          <Btn size="xs" variant="ghost" onClick={() => (cells.isShowingAllUnassigned = false)}>
            Show Fewer
          </Btn>
        )}
      </div>
      {viewport.drawnDays.map(({ day, column }) => (
        <BoardCell key={day} row={null} {...{ day, column }} />
      ))}
    </div>
  );
});
