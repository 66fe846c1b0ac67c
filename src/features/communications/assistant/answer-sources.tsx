import type { LinkTarget } from '@core/router/link-target';
import type { RecordOf } from '@core/store/record-types';
import { sortByDescending } from '@lib/lists/sort-by';
import { formatPercentage } from '@lib/numbers/format-number';
import type { Maybe } from '@lib/values/presence';
import { Btn } from '@ui/buttons/btn';
import { Card, CardBody } from '@ui/cards/card';
import type { IconName } from '@ui/icons/icon-registry';
import { List } from '@ui/lists/list';
import { ListItem } from '@ui/lists/list-item';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';

const PAGE = 20;

interface Content {
  title: Maybe<string>;
  text?: Maybe<string>;
  icon: IconName;
  link?: LinkTarget;
}

function contentOf(related: RecordOf<'related-content'>): Content | undefined {
  if (related.isA('glossary-term'))
    return {
      title: related.term,
      text: related.definition,
      icon: 'book',
      link: { to: 'about.glossary-terms.show', params: { glossary_term_id: related.id } },
    };

  if (related.isA('release-note'))
    return {
      title: related.headline,
      text: related.descriptionCondensed,
      icon: 'bullhorn',
      link: { to: 'browse.release-notes.show', params: { release_note_id: related.id } },
    };
}

/** The texts from which the assistant wrote its answer. The most similar text comes first. */
export const AnswerSources = observer(function AnswerSources({ answer }: { answer: RecordOf<'answer'> }) {
  const [limit, setLimit] = useState(PAGE);
  const related = sortByDescending(answer.relatedContents, 'similarity');
  if (related.length === 0) return null;

  return (
    <Card title="Related">
      <List aria-label="Related contents" size="sm">
        {related.slice(0, limit).map(({ id, relatedContent, similarity }) => {
          const content = relatedContent && contentOf(relatedContent);

          return (
            content && (
              <ListItem
                key={id}
                icon={content.icon}
                link={content.link}
                title={content.title}
                subtitle={content.text}
                aside={formatPercentage(similarity)}
              />
            )
          );
        })}
      </List>
      {related.length > limit && (
        <CardBody>
          <Btn onClick={() => setLimit(limit + PAGE)}>Show More</Btn>
        </CardBody>
      )}
    </Card>
  );
});
