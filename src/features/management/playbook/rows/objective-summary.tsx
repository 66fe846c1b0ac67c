import { useFormatDateTime } from '@platform/time/use-format-date-time';
import { Btn } from '@ui/buttons/btn';
import { Markdown } from '@ui/text/markdown';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import type { Objective } from '../tree/objective-tree';

interface Props {
  objective: Objective;
  isShowingFullAnalysis: boolean;
}

/** Shows an objective's description and its latest status. */
export const ObjectiveSummary = observer(function ObjectiveSummary({
  objective,
  isShowingFullAnalysis,
}: Props) {
  const formatDateTime = useFormatDateTime();
  const [choice, setChoice] = useState<boolean>();
  const { description, latestObjectiveStatusPost: post } = objective;
  const isFull = choice ?? isShowingFullAnalysis;

  if (!description && !post) return null;

  return (
    <div className="grid grid-cols-1 gap-2 px-gutter py-2 text-[0.8125rem] wrap-anywhere text-ink-muted">
      {description && <p className="whitespace-pre-line">{description}</p>}
      {post && (
        <div>
          <Markdown
            text={
              isFull
                ? post.textContent
                : `**Status Update, ${formatDateTime(post.publishedAt, 'MMMM D, YYYY')}** — ${post.shortTextContent ?? ''}`
            }
          />
          <Btn variant="ghost" size="xs" className="-ml-2" onClick={() => setChoice(!isFull)}>
            {isFull ? 'Show less' : 'Show the full analysis'}
          </Btn>
        </div>
      )}
    </div>
  );
});
