import { useService } from '@core/services/use-service';
import { isListed } from '@data/loading/record-list';
import { List } from '@ui/lists/list';
import { observer } from 'mobx-react-lite';
import { AskForm } from './ask-form';
import { HeyBrivo } from './hey-brivo';
import { QuestionItem } from './question-item';
import { QuestionView } from './question-view';

/** Asks the assistant and shows the newest answer, above what was asked before. */
export const Conversation = observer(function Conversation({ content }: { content?: string }) {
  const { questions, currentQuestion } = useService(HeyBrivo);
  // Leaves out questions that were deleted on their own pages.
  const earlier = questions
    .filter((question) => question !== currentQuestion && isListed(question))
    .toReversed();

  return (
    <div className="grid grid-cols-1 gap-4">
      <AskForm takesFocus content={content} />
      {currentQuestion && isListed(currentQuestion) && <QuestionView questionId={currentQuestion.id} />}
      {earlier.length > 0 && (
        <List aria-label="Earlier questions">
          {earlier.map((question) => (
            <QuestionItem key={question.id} question={question} />
          ))}
        </List>
      )}
    </div>
  );
});
