import { countOf } from '@lib/text/pluralize';
import { Btn } from '@ui/buttons/btn';
import { BtnGrp } from '@ui/buttons/btn-grp';
import { BtnToggle } from '@ui/buttons/btn-toggle';
import { BtnWell } from '@ui/buttons/btn-well';
import { Switch } from '@ui/inputs/switch';
import { observer } from 'mobx-react-lite';
import { useCrewBoard } from '../board-context';
import { FOREMAN } from '../crew-board-screen';
import { ClassificationSelect } from './classification-select';

const ROWS = [
  { value: 'crew', label: 'Crews' },
  { value: 'project', label: 'Projects' },
  { value: 'material-site', label: 'Material Sites' },
];

const CREW_TYPES = [
  { value: 'labor', label: 'Labor' },
  { value: 'equipment', label: 'Equipment' },
];

/** The controls that choose the rows, and the draft mode. */
export const BoardTools = observer(function BoardTools() {
  const board = useCrewBoard();
  const { screen, requirements, selection, viewport } = board;

  function chooseCrewType(type: string) {
    screen.crewType = type;
    screen.changeParam('classification', type === 'labor' ? FOREMAN : '');
  }

  return (
    <div className="flex flex-wrap items-center gap-x-3 gap-y-2">
      <BtnWell isOneLineOnPhone className="gap-3">
        <BtnGrp
          aria-label="Rows"
          options={ROWS}
          selected={screen.context}
          onSelect={(context: string) => (screen.context = context)}
        />
        {screen.context === 'crew' && (
          <>
            <BtnGrp
              aria-label="Kind of crew"
              options={CREW_TYPES}
              selected={screen.crewType}
              onSelect={chooseCrewType}
            />
            <ClassificationSelect />
          </>
        )}
      </BtnWell>
      <BtnWell isOneLineOnPhone className="gap-4 sm:ml-auto">
        <Switch
          label="Over-requested"
          value={requirements.isShowingOverRequested}
          onChange={(isOn) => (requirements.isShowingOverRequested = isOn)}
        />
        <Switch
          label="Draft mode"
          value={board.isDraftMode}
          onChange={(isOn) => (board.isDraftMode = isOn)}
        />
        <Switch
          label="Material forecast"
          value={board.isShowingForecast}
          onChange={(isOn) => (board.isShowingForecast = isOn)}
        />
        <Drafts />
        <BtnToggle
          icon="map"
          aria-label="Mini map"
          isActive={viewport.isShowingMiniMap}
          onClick={() => (viewport.isShowingMiniMap = !viewport.isShowingMiniMap)}
        />
        <Btn icon="check-square" aria-pressed={selection.isSelecting} onClick={selection.toggleSelecting}>
          Select Plans
        </Btn>
      </BtnWell>
    </div>
  );
});

/** Drafts wait until they are committed or dropped, one by one on their cards or here. */
const Drafts = observer(function Drafts() {
  const { drafts, commitDraftsTask } = useCrewBoard().objects;
  if (drafts.length === 0) return null;

  return (
    <>
      <Btn
        variant="primary"
        isDisabled={!drafts.every(({ isAwaitingConsent }) => isAwaitingConsent)}
        isPending={commitDraftsTask.isRunning}
        onClick={commitDraftsTask.start}
      >
        Commit {countOf(drafts.length, 'Draft')}
      </Btn>
      <Btn onClick={() => drafts.forEach((draft) => draft.reset())}>Drop All</Btn>
    </>
  );
});
