import type { RouteName } from '@core/router/route-name';
import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import { useComputedTask } from '@core/views/use-computed-task';
import { QueryAll } from '@data/loading/query-all';
import type { Day } from '@lib/dates/day';
import { formatDay } from '@lib/dates/format-in-zone';
import { PLATFORM_ZONE } from '@lib/dates/zone';
import { joinPresent } from '@lib/text/join';
import { isBlank, isPresent, type Maybe } from '@lib/values/presence';
import { DateTimeFormatter } from '@platform/time/date-time-formatter';
import { Card } from '@ui/cards/card';
import { ListItem } from '@ui/lists/list-item';
import { LoadedList } from '@ui/lists/loaded-list';
import { observer } from 'mobx-react-lite';

const MINIMUM_SIMILARITY = 0.8;

interface Related {
  newsletter: RecordOf<'newsletter'>;
  'release-note': RecordOf<'release-note'>;
  'glossary-term': RecordOf<'glossary-term'>;
}

export type RelatedKind = keyof Related;

interface Look<Item> {
  title: string;
  emptyText: string;
  filter?: Record<string, unknown>;
  include?: string;
  isShown?: (item: Item, today: Day) => boolean;
  link: { to: RouteName; param: 'newsletter_id' | 'release_note_id' | 'glossary_term_id' };
  nameOf: (item: Item) => Maybe<string>;
  detailOf?: (item: Item) => Maybe<string>;
}

/** What is scheduled for a later day counts as published on the server, but readers see it only from that day on. */
const isOut = (day: Maybe<Day>, today: Day) => !day || day <= today;

const LOOKS: { [Kind in keyof Related]: Look<Related[Kind]> } = {
  newsletter: {
    title: 'Related Newsletters',
    emptyText: 'No newsletters found.',
    filter: { 'is-published': true },
    include: 'organization',
    isShown: ({ publishedOn }, today) => isOut(publishedOn, today),
    link: { to: 'browse.newsletters.show', param: 'newsletter_id' },
    nameOf: ({ summary }) => summary,
    detailOf: ({ publishedOn, organization }) =>
      `Published on ${formatDay(publishedOn, 'll')}${organization?.companyName ? ` by ${organization.companyName}` : ''}`,
  },
  'release-note': {
    title: 'Related Release Notes',
    emptyText: 'No release notes found.',
    filter: { 'is-published': true },
    isShown: ({ releasedOn }, today) => isOut(releasedOn, today),
    link: { to: 'browse.release-notes.show', param: 'release_note_id' },
    nameOf: ({ headline }) => headline,
  },
  'glossary-term': {
    title: 'Related Glossary Terms',
    emptyText: 'No glossary terms found.',
    isShown: ({ definition }) => isPresent(definition),
    link: { to: 'about.glossary-terms.show', param: 'glossary_term_id' },
    nameOf: ({ term }) => term,
    detailOf: ({ definition }) => definition,
  },
};

const LONGEST_QUERY = 300;

/** Returns the beginning of a text, which says what the text is about and still fits in an address. */
export function openingOf(...texts: Maybe<string>[]): string {
  return joinPresent(texts, '\n').slice(0, LONGEST_QUERY);
}

interface Props {
  kind: keyof Related;
  /** The text to match. While it is blank, there is no query. */
  query: Maybe<string>;
  notIds?: readonly string[];
  maxResults?: number;
  minimumSimilarity?: number;
}

/** A card of published newsletters, release notes or glossary terms whose meaning is close to a text. */
export const RelatedContents = observer(function RelatedContents<Kind extends keyof Related>({
  kind,
  query,
  notIds = [],
  maxResults,
  minimumSimilarity,
}: Props & { kind: Kind }) {
  const queryAll = useService(QueryAll);
  const today = useService(DateTimeFormatter).today(PLATFORM_ZONE);
  const look: Look<Related[Kind]> = LOOKS[kind];
  const minimum = minimumSimilarity || MINIMUM_SIMILARITY;

  const { current: related } = useComputedTask(
    { kind, query, minimum, without: notIds.join(',') },
    function* (asked) {
      if (isBlank(asked.query)) return [];

      return yield* queryAll.perform(asked.kind, {
        filter: {
          ...look.filter,
          similar: `${asked.query ?? ''}|${asked.minimum}`,
          ...(asked.without && { 'not-id': asked.without }),
        },
        include: look.include,
        page: maxResults ? { limit: maxResults } : undefined,
        loadSinglePage: true,
      });
    },
  );

  const found = (related.value ?? []) as readonly Related[Kind][];
  const shown = found
    .filter((item) => (item.similarity ?? 0) >= minimum && (look.isShown?.(item, today) ?? true))
    .slice(0, maxResults);

  return (
    <Card title={look.title} icon={kind}>
      <LoadedList
        aria-label={look.title}
        size="sm"
        from={related}
        items={shown}
        empty={{ title: look.emptyText, isCompact: true }}
      >
        {(item) => (
          <ListItem
            link={{ to: look.link.to, params: { [look.link.param]: item.id } }}
            title={look.nameOf(item) || `#${item.id}`}
            subtitle={look.detailOf?.(item)}
          />
        )}
      </LoadedList>
    </Card>
  );
});
