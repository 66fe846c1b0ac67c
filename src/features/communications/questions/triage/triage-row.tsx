import { FeedbackText, ScoreSelect } from '@features/communications/assistant/feedback-fields';
import { MotivationSelect, TriageControls } from '@features/communications/assistant/triage-controls';
import { joinPresent } from '@lib/text/join';
import { useFormatWhen } from '@platform/time/use-format-date-time';
import { BtnLinkTo } from '@ui/buttons/btn-link-to';
import { Checkbox } from '@ui/inputs/checkbox';
import { ListItem } from '@ui/lists/list-item';
import { Facts } from '@ui/text/facts';
import { Markdown } from '@ui/text/markdown';
import { observer } from 'mobx-react-lite';
import type { TriageQuestion } from './triage-filters';
import type { TriageListState } from './triage-list-state';

/** Shows a question. The selected one is open, with everything that an administrator decides about it. */
export const TriageRow = observer(function TriageRow({
  question,
  list,
}: {
  question: TriageQuestion;
  list: TriageListState;
}) {
  const formatWhen = useFormatWhen();
  const isOpen = list.selectedQuestion === question;
  const { answer } = question;

  return (
    <>
      <ListItem
        isSelected={isOpen}
        title={question.content}
        onClick={() => list.select(question)}
        leading={
          list.isSelecting && (
            <span className="relative">
              <Checkbox
                label={joinPresent(['Select', question.content])}
                isLabelHidden
                value={list.bulkQuestions.includes(question)}
                onChange={() => list.toggle(question.id)}
              />
            </span>
          )
        }
      >
        <span className="text-xs text-ink-muted">
          <Facts
            of={[
              question.askedBy?.name,
              formatWhen(question.createdAt),
              question.assignedTo?.name && `Assigned to ${question.assignedTo.name}`,
            ]}
          />
        </span>
      </ListItem>
      {isOpen && (
        <li className="grid grid-cols-1 gap-4 bg-sunken px-gutter py-4" aria-label="Selected question">
          {answer ? (
            <Markdown text={answer.content} hasOwnImagesOnly />
          ) : (
            <p className="text-ink-muted">No answer yet</p>
          )}
          {answer && <FeedbackText answer={answer} name="betterContent" label="Better answer" />}
          {answer?.feedback?.notes && <p className="text-ink-muted">Remarks: {answer.feedback.notes}</p>}
          <div className="grid items-end gap-3 sm:grid-cols-4">
            {answer && <ScoreSelect answer={answer} />}
            <MotivationSelect question={question} />
            <TriageControls question={question} />
          </div>
          <BtnLinkTo
            className="justify-self-start"
            to="browse.questions.show"
            params={{ question_id: question.id }}
          >
            Open Question
          </BtnLinkTo>
        </li>
      )}
    </>
  );
});
