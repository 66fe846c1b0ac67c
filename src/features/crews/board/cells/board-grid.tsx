import { NO_RESOURCES } from '@features/plan-crew/crew/requirements/crew-choices';
import { useMedia } from '@ui/layout/use-media';
import { LoadingRows } from '@ui/loading/loading-rows';
import { EmptyState } from '@ui/states/empty-state';
import { observer } from 'mobx-react-lite';
import { useCrewBoard } from '../board-context';
import { DAY_WIDTH, NAMES_WIDTH } from '../viewport';
import { BoardRowView } from './board-row';
import { DayHeadings } from './day-headings';
import { UnassignedRow } from './unassigned-row';

const NAMES_WIDTH_ON_PHONE = 112;

/** A row for each person, machine, project or site, and a column for each day. */
export const BoardGrid = observer(function BoardGrid() {
  const { viewport, rows, days, projects, screen } = useCrewBoard();
  const load = {
    crew: rows.fetchCrewsTask,
    project: projects.fetchProjectsTask,
    'material-site': projects.fetchMaterialSitesTask,
  }[screen.context];

  const namesWidth = useMedia().isXs ? NAMES_WIDTH_ON_PHONE : NAMES_WIDTH;
  const columns = { '--columns': `${namesWidth}px repeat(${days.length}, minmax(${DAY_WIDTH}px, 1fr))` };

  return (
    <section
      ref={viewport.follow}
      aria-label="Board"
      // oxlint-disable-next-line jsx-a11y/no-noninteractive-tabindex -- a scrolling box must be reached by keys
      tabIndex={0}
      className="max-h-[calc(100dvh-var(--title-bar-height)-1rem)] overflow-auto rounded-card border bg-surface"
    >
      <div
        style={{ ...columns, minWidth: namesWidth + days.length * DAY_WIDTH, zoom: viewport.scale }}
        className="isolate"
      >
        <DayHeadings />
        <UnassignedRow />
        {rows.rows.map((row) => (
          <BoardRowView key={row.id} row={row} />
        ))}
      </div>

      {rows.rows.length === 0 &&
        (load?.isRunning ? <LoadingRows count={6} /> : load?.errors.length === 0 && <NoRows />)}
    </section>
  );
});

const NoRows = observer(function NoRows() {
  const { rows, screen } = useCrewBoard();
  const { context, crewType } = screen;
  if (context === 'crew') {
    const isNew = rows.classifications.length === 0;
    const noneChosen = 'Nobody works in this classification. Choose another one above.';

    return (
      <EmptyState
        isCompact
        title={isNew ? NO_RESOURCES[crewType === 'equipment' ? 'equipment' : 'labor'] : noneChosen}
      />
    );
  }

  return (
    <EmptyState
      isCompact
      title={`No plan of these days ${context === 'project' ? 'belongs to a project' : 'uses a material site'}.`}
    />
  );
});
