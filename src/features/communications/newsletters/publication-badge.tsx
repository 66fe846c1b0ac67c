import { formatDay } from '@lib/dates/format-in-zone';
import type { Newsletter } from '@records/content/newsletter';
import { Badge } from '@ui/badges/badge';
import { useReadersToday } from '@ui/dates/use-today';
import { observer } from 'mobx-react-lite';
import { publicationOf } from './publication';

export const PublicationBadge = observer(function PublicationBadge({
  newsletter,
}: {
  newsletter: Newsletter;
}) {
  const publication = publicationOf(newsletter, useReadersToday());
  if (publication === 'draft') return <Badge>Not published</Badge>;

  const day = formatDay(newsletter.publishedOn, 'll');

  return publication === 'scheduled' ? (
    <Badge tone="yellow">{`Scheduled for ${day}`}</Badge>
  ) : (
    <Badge tone="green">{`Published ${day}`}</Badge>
  );
});
