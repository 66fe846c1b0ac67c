import { useViewState } from '@core/views/use-view-state';
import { countOf } from '@lib/text/pluralize';
import { Btn } from '@ui/buttons/btn';
import { List } from '@ui/lists/list';
import { ModeBar } from '@ui/page/mode-bar';
import { EmptyState } from '@ui/states/empty-state';
import { observer } from 'mobx-react-lite';
import type { TriageQuestion } from './triage-filters';
import { TriageListState } from './triage-list-state';
import { TriageRow } from './triage-row';

export const TriageList = observer(function TriageList(props: {
  questions: readonly TriageQuestion[];
  narrowedBy: string;
}) {
  const list = useViewState(TriageListState, props);
  const { questions } = props;

  return (
    <>
      {list.isSelecting && (
        <ModeBar label="Selected questions" onDone={list.stopSelecting}>
          {countOf(list.bulkQuestions.length, 'question')}
          <Btn onClick={list.selectAll}>Select All</Btn>
          <Btn
            variant="primary"
            isPending={list.triageTask.isRunning}
            isDisabled={list.bulkQuestions.length === 0}
            onClick={list.triageTask.start}
          >
            Mark as Triaged
          </Btn>
        </ModeBar>
      )}
      {questions.length > 0 ? (
        <>
          <div className="flex flex-wrap items-center gap-2">
            <span className="grow text-ink-muted">{countOf(questions.length, 'question')}</span>
            {!list.isSelecting && <Btn onClick={list.startSelecting}>Select Several</Btn>}
            <Btn
              icon="chevron-up"
              aria-label="Previous"
              isDisabled={list.selectedIndex === 0}
              onClick={() => list.step(-1)}
            />
            <Btn
              icon="chevron-down"
              aria-label="Next"
              isDisabled={list.selectedIndex >= questions.length - 1}
              onClick={() => list.step(1)}
            />
          </div>
          <List aria-label="Questions">
            {questions.map((question) => (
              <TriageRow key={question.id} {...{ question, list }} />
            ))}
          </List>
        </>
      ) : (
        // Keeps the selection, because a refused triage returns the questions to the list.
        <EmptyState
          icon="question-circle"
          title="No questions to show"
          description="Choose other dates, or another filter."
        />
      )}
    </>
  );
});
