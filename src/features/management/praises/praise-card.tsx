import type { LinkTarget } from '@core/router/link-target';
import type { RecordOf } from '@core/store/record-types';
import { useFormatWhen } from '@platform/time/use-format-date-time';
import { Avatar } from '@ui/badges/avatar';
import { Badge } from '@ui/badges/badge';
import { Card, CardBody } from '@ui/cards/card';
import { TextLink } from '@ui/navigation/text-link';
import { Facts } from '@ui/text/facts';
import { Markdown } from '@ui/text/markdown';
import { observer } from 'mobx-react-lite';
import { Reactions } from './reactions';

export type Praise = RecordOf<'public-praise'>;

export const PraiseCard = observer(function PraiseCard({
  praise,
  link,
}: {
  praise: Praise;
  link?: LinkTarget;
}) {
  const formatWhen = useFormatWhen();
  const names = praise.recipients.map(({ name }) => name).join(', ') || 'Praise';

  return (
    <Card>
      <CardBody className="grid grid-cols-1 gap-3">
        <div className="flex items-center gap-3">
          <Avatar name={praise.recipients[0]?.name} />
          <div className="min-w-0 wrap-anywhere">
            <p className="font-semibold">{link ? <TextLink {...link}>{names}</TextLink> : names}</p>
            <div className="text-sm text-ink-muted">
              <Facts
                of={[
                  praise.givenBy?.name && `From ${praise.givenBy.name}`,
                  formatWhen(praise.createdAt, { isDayOnly: true }),
                ]}
              />
            </div>
          </div>
        </div>
        <Markdown text={praise.description} keepLineBreaks />
        <div className="flex flex-wrap items-center gap-2">
          {praise.cultureValues.map(({ id, name }) => (
            <Badge key={id} icon="heart">
              {name}
            </Badge>
          ))}
          <Reactions praise={praise} />
        </div>
      </CardBody>
    </Card>
  );
});
