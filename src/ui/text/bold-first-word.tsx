import { wordsOf } from '@lib/text/words';
import type { Maybe } from '@lib/values/presence';

export function BoldFirstWord({ text }: { text: Maybe<string> }) {
  const [first, ...others] = wordsOf(text);
  if (!first) return null;

  return (
    <>
      <span className="font-bold">{first}</span> {others.join(' ')}
    </>
  );
}
