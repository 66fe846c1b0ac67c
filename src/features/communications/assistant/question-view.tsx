import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import { useViewState } from '@core/views/use-view-state';
import { SessionUser } from '@session/user/session-user';
import { Btn } from '@ui/buttons/btn';
import { DeleteBtn } from '@ui/buttons/delete-btn';
import { Card, CardBody } from '@ui/cards/card';
import { Spinner } from '@ui/loading/spinner';
import { Loaded } from '@ui/states/loaded';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { AnswerPanel } from './answer-panel';
import { QUESTION_INCLUDES } from './question-includes';
import { QuestionInfo } from './question-info';
import { QuestionState } from './question-state';
import { ShareDialog } from './share-dialog';
import { MotivationSelect, TriageControls } from './triage-controls';

const QUERY = { include: QUESTION_INCLUDES };

interface QuestionViewProps {
  questionId: string;
  afterDestroy?: () => void;
}

/** A question with its answer. Until the answer arrives, the view asks the server again and again. */
export const QuestionView = observer(function QuestionView({ questionId, afterDestroy }: QuestionViewProps) {
  const state = useViewState(QuestionState, { questionId });

  return (
    <Loaded from={state}>
      {(question) => (
        <div className="grid grid-cols-1 gap-4">
          <QuestionCard {...{ question, state, afterDestroy }} />
          {question.answer ? (
            <AnswerPanel key={question.answer.clientId} answer={question.answer} />
          ) : (
            state.isLoading && (
              <output className="flex items-center gap-2 px-gutter text-ink-muted">
                <Spinner /> Brivo is thinking…
              </output>
            )
          )}
        </div>
      )}
    </Loaded>
  );
});

const QuestionCard = observer(function QuestionCard({
  question,
  state,
  afterDestroy,
}: {
  question: RecordOf<'question'>;
  state: QuestionState;
  afterDestroy?: () => void;
}) {
  const { isAdmin, userId } = useService(SessionUser);
  const [isSharing, setSharing] = useState(false);
  const isOwn = question.askedById === userId || question.createdById === userId;

  return (
    <Card>
      <CardBody className="space-y-3">
        <p translate="no" className="text-base font-medium wrap-anywhere whitespace-pre-line">
          {question.content}
        </p>
        <QuestionInfo question={question} showAskedBy />
        {(isOwn || isAdmin) && (
          <div className="flex flex-wrap gap-2">
            <Btn
              size="sm"
              icon="refresh"
              isPending={state.recreateAnswerTask.isRunning}
              isDisabled={!question.answer}
              onClick={state.recreateAnswerTask.start}
            >
              Answer Again
            </Btn>
            <Btn size="sm" icon="share" onClick={() => setSharing(true)}>
              Share
            </Btn>
            {afterDestroy && <DeleteBtn model={question} label="Delete" afterDestroy={afterDestroy} />}
          </div>
        )}
      </CardBody>
      {(isOwn || isAdmin) && (
        <CardBody className="grid items-end gap-3 sm:grid-cols-3">
          <MotivationSelect question={question} query={QUERY} />
          {isAdmin && <TriageControls question={question} query={QUERY} />}
        </CardBody>
      )}
      {isSharing && <ShareDialog question={question} onClose={() => setSharing(false)} />}
    </Card>
  );
});
