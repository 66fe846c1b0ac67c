import { splitMentions } from '@lib/markup/split-mentions';
import type { Maybe } from '@lib/values/presence';

interface MentionsProps {
  text: Maybe<string>;
  /** The names that count as mentions. */
  names?: readonly Maybe<string>[];
  /** The reader's name: mentions of it stand out from the others. */
  ownName?: Maybe<string>;
}

/** Shows a text, and marks "@name" where it mentions a person. */
export function Mentions({ text, names, ownName }: MentionsProps) {
  return splitMentions(text, names).map((part, index) =>
    part.name ? (
      <span
        key={index}
        data-tone={part.name === ownName ? 'orange' : 'blue'}
        className="rounded-sm bg-tone-soft px-0.5 font-semibold text-tone-ink"
      >
        {part.text}
      </span>
    ) : (
      part.text
    ),
  );
}
