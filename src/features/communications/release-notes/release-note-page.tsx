import { useService } from '@core/services/use-service';
import type { Loadable } from '@core/tasks/loadable';
import { FlashMessages } from '@platform/flash/flash-messages';
import { useFormatWhen } from '@platform/time/use-format-date-time';
import type { ReleaseNote } from '@records/content/release-note';
import { SessionUser } from '@session/user/session-user';
import { Badge } from '@ui/badges/badge';
import { Btn } from '@ui/buttons/btn';
import { Card, CardBody } from '@ui/cards/card';
import { List } from '@ui/lists/list';
import { ListItem } from '@ui/lists/list-item';
import { Recording } from '@ui/media/recording';
import { RecordPage } from '@ui/page/record-page';
import { Facts } from '@ui/text/facts';
import { Markdown } from '@ui/text/markdown';
import { observer } from 'mobx-react-lite';
import { type ReactNode, useState } from 'react';
import { GlossaryTermForm } from '../glossary/glossary-term-form';
import { RelatedPanels } from '../related/related-panels';

interface Props {
  from: Loadable<ReleaseNote>;
  actions?: (note: ReleaseNote) => ReactNode;
}

/** A note as its readers see it. Administrators can also turn its suggested terms into glossary terms. */
export const ReleaseNotePage = observer(function ReleaseNotePage({ from, actions }: Props) {
  const formatWhen = useFormatWhen();
  const { isAdmin } = useService(SessionUser);

  return (
    <RecordPage
      from={from}
      title="Release Note"
      icon="release-note"
      header={(note) => ({
        title: note.headline,
        subtitle: <Facts of={[note.createdBy?.name, formatWhen(note.releasedOn)]} />,
        status: (
          <>
            {note.isArchived && <Badge>Archived</Badge>}
            {!note.isPublished && <Badge>Not published</Badge>}
          </>
        ),
        actions: actions?.(note),
        aside: (
          <RelatedPanels
            texts={[note.headline, note.description]}
            without={{ kind: 'release-note', id: note.id }}
          />
        ),
      })}
    >
      {(note) => (
        <>
          <Card>
            <CardBody className="grid grid-cols-1 gap-4">
              <Markdown text={note.description} />
              <Recording label="This note" address={note.audioUrl} />
            </CardBody>
          </Card>
          {isAdmin && note.glossaryTermSuggestions.length > 0 && <SuggestedTerms note={note} />}
        </>
      )}
    </RecordPage>
  );
});

const SuggestedTerms = observer(function SuggestedTerms({ note }: { note: ReleaseNote }) {
  const flashMessages = useService(FlashMessages);
  const [term, setTerm] = useState<string>();

  return (
    <Card title="Glossary Term Suggestions" subtitle="Words of this note that may need explaining">
      <List aria-label="Glossary term suggestions" size="sm">
        {withoutNumbering(note.glossaryTermSuggestions).map((suggestion) => (
          <ListItem
            key={suggestion}
            title={suggestion}
            actions={
              <Btn icon="plus" aria-label={`Define ${suggestion}`} onClick={() => setTerm(suggestion)}>
                Define
              </Btn>
            }
          />
        ))}
      </List>

      {term !== undefined && (
        <GlossaryTermForm
          term={term}
          afterSave={() => flashMessages.success('Glossary term added')}
          onClose={() => setTerm(undefined)}
        />
      )}
    </Card>
  );
});

/** "2. Load out" becomes "Load out". */
function withoutNumbering(suggestions: readonly string[]): string[] {
  return [...new Set(suggestions.map((suggestion) => suggestion.replace(/^\d+\. */, '')))];
}
