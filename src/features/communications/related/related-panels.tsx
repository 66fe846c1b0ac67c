import type { Maybe } from '@lib/values/presence';
import { openingOf, type RelatedKind, RelatedContents } from './related-contents';

const KINDS: readonly RelatedKind[] = ['release-note', 'newsletter', 'glossary-term'];
const SHOWN = 5;

interface Props {
  /** The texts of the page. The text that says most about it comes first. */
  texts: readonly Maybe<string>[];
  /** The page's own record, if it is of one of these kinds. */
  without?: { kind: RelatedKind; id: string };
}

/** The column beside a release note, a newsletter or a question: what else has been written about its subject. */
export function RelatedPanels({ texts, without }: Props) {
  return KINDS.map((kind) => (
    <RelatedContents
      key={kind}
      kind={kind}
      query={openingOf(...texts)}
      notIds={without?.kind === kind ? [without.id] : undefined}
      maxResults={SHOWN}
    />
  ));
}
