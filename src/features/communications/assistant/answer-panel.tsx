import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import { isBlank } from '@lib/values/presence';
import { SessionUser } from '@session/user/session-user';
import { BtnGrp } from '@ui/buttons/btn-grp';
import { CopyBtn } from '@ui/buttons/copy-btn';
import { Card, CardBody } from '@ui/cards/card';
import { Spinner } from '@ui/loading/spinner';
import { Markdown } from '@ui/text/markdown';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { AnswerFeedbackSaver } from './answer-feedback-saver';
import { AnswerSources } from './answer-sources';
import { FeedbackText, ScoreSelect } from './feedback-fields';

const MODES = [
  { value: 'corrected', label: 'Corrected' },
  { value: 'original', label: 'Original' },
] as const;

const RATINGS = [
  { value: 1, label: 'Yes', icon: 'thumbs-up' },
  { value: 0.1, label: 'No', icon: 'thumbs-down' },
] as const;

/** Shows the answer, or its corrected form, with its sources and the reader's feedback. */
export const AnswerPanel = observer(function AnswerPanel({ answer }: { answer: RecordOf<'answer'> }) {
  const { isAdmin } = useService(SessionUser);
  const [mode, setMode] = useState<(typeof MODES)[number]['value']>('corrected');
  const isCorrected = answer.isCorrected && mode === 'corrected';

  if (isBlank(answer.content))
    return (
      <Card>
        <CardBody>
          <output className="flex items-center gap-2 text-ink-muted">
            <Spinner /> Brivo is writing an answer…
          </output>
        </CardBody>
      </Card>
    );

  return (
    <>
      <Card
        title="Answer"
        actions={
          <>
            {answer.isCorrected && (
              <BtnGrp aria-label="Version" size="sm" options={MODES} selected={mode} onSelect={setMode} />
            )}
            {isAdmin && answer.prompt && (
              <CopyBtn size="sm" text={answer.prompt} successMessage="Copied prompt to clipboard!">
                Copy Prompt
              </CopyBtn>
            )}
          </>
        }
      >
        <CardBody>
          <Markdown text={isCorrected ? answer.feedback?.betterContent : answer.content} hasOwnImagesOnly />
        </CardBody>
        <Feedback answer={answer} />
      </Card>
      <AnswerSources answer={answer} />
    </>
  );
});

const Feedback = observer(function Feedback({ answer }: { answer: RecordOf<'answer'> }) {
  const { isAdmin, userId } = useService(SessionUser);
  const saver = useService(AnswerFeedbackSaver);

  // An answer has only one feedback, so other readers of a public question cannot give it.
  const { askedById, createdById } = answer.question ?? {};
  if (!isAdmin && userId !== askedById && userId !== createdById) return null;

  return (
    <CardBody className="space-y-3">
      {isAdmin ? (
        <>
          <FeedbackText answer={answer} name="betterContent" label="Better answer" />
          <ScoreSelect answer={answer} />
        </>
      ) : (
        <div className="flex flex-wrap items-center gap-3">
          <span>Did this help?</span>
          <BtnGrp<number>
            aria-label="Did this help?"
            options={RATINGS}
            selected={answer.feedback?.score}
            isPending={saver.saveTask.isRunning}
            onSelect={(score: number) => saver.saveTask.start(answer, { score })}
          />
        </div>
      )}
      <FeedbackText answer={answer} name="notes" label="Remarks" />
    </CardBody>
  );
});
