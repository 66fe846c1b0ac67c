import { useService } from '@core/services/use-service';
import { formatPercentage } from '@lib/numbers/format-number';
import { useAutosave } from '@ui/inline-editors/use-autosave';
import { TextArea } from '@ui/inputs/text-area';
import { Select } from '@ui/selects/select';
import { observer } from 'mobx-react-lite';
import { AnswerFeedbackSaver, type ScoredAnswer } from './answer-feedback-saver';

const TYPING_PAUSE_MS = 2000;

const ANSWER_SCORES = [0.1, 0.2, 0.3, 0.4, 0.5, 0.6, 0.7, 0.8, 0.9, 1] as const;

const SCORE_OPTIONS = ANSWER_SCORES.map((value) => ({
  value: value as number,
  label: formatPercentage(value),
}));

/** A text field for an answer's feedback. If the page moves on to another answer, the last text is still saved to the former one. */
export const FeedbackText = observer(function FeedbackText({
  answer,
  name,
  label,
}: {
  answer: ScoredAnswer;
  name: 'betterContent' | 'notes';
  label: string;
}) {
  const saver = useService(AnswerFeedbackSaver);
  const field = useAutosave({
    label,
    subject: answer,
    typingPause: TYPING_PAUSE_MS,
    value: answer.feedback?.[name] ?? '',
    save: (text: string) => saver.saveTask.performUnlinked(answer, { [name]: text }),
  });

  return <TextArea {...field} />;
});

export const ScoreSelect = observer(function ScoreSelect({ answer }: { answer: ScoredAnswer }) {
  const saver = useService(AnswerFeedbackSaver);
  const field = useAutosave<number | null>({
    label: 'Score',
    subject: answer,
    value: answer.feedback?.score ?? null,
    save: (score) => saver.saveTask.performUnlinked(answer, { score }),
  });

  return <Select {...field} options={SCORE_OPTIONS} blankLabel="Not scored" />;
});
