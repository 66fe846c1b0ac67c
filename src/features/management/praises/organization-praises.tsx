import { useService } from '@core/services/use-service';
import { useQueryAll } from '@data/loading/use-query-all';
import { referenceTo } from '@data/server/reference-to';
import { Store } from '@data/store/store';
import type { Company } from '@features/management/companies/company';
import { sortByDescending } from '@lib/lists/sort-by';
import { markdownText } from '@lib/markup/markdown-text';
import { useFormatWhen } from '@platform/time/use-format-date-time';
import { ORGANIZATION_PAGES } from '@session/navigation/perspectives';
import { Btn } from '@ui/buttons/btn';
import { BtnLinkTo } from '@ui/buttons/btn-link-to';
import { Card, CardBody } from '@ui/cards/card';
import { ListItem } from '@ui/lists/list-item';
import { LoadedList } from '@ui/lists/loaded-list';
import { Facts } from '@ui/text/facts';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { useCanPraise } from './praise-choices';

const SHOWN_COUNT = 3;
const PAGE_LIMIT = 15;

/** Shows an organization's newest praises, and a button to give another. */
export const OrganizationPraises = observer(function OrganizationPraises({ company }: { company: Company }) {
  const store = useService(Store);
  const formatWhen = useFormatWhen();
  const [isExpanded, setExpanded] = useState(false);
  const list = `${ORGANIZATION_PAGES[company.type].route}.public-praises` as const;
  const reference = referenceTo(company);
  const canPraise = useCanPraise(company);

  const load = useQueryAll('public-praise', {
    filter: { organization: reference },
    include: ['organization', 'given-by', 'recipients'],
    sort: '-id',
    page: { limit: PAGE_LIMIT },
    loadSinglePage: true,
  });
  const held = store
    .peekAll('public-praise')
    .filter(
      ({ isNew, organizationModelName: type, organizationId: id }) =>
        !isNew && referenceTo({ type, id }) === reference,
    );
  const praises = load.value ? sortByDescending(held, ({ createdAt }) => createdAt?.getTime()) : [];

  return (
    <Card
      title="Public Praises"
      icon="thumbs-up"
      actions={
        <>
          {canPraise && (
            <BtnLinkTo to={`${list}.new`} size="sm" icon="plus">
              Praise
            </BtnLinkTo>
          )}
          <BtnLinkTo to={list} size="sm">
            View All
          </BtnLinkTo>
        </>
      }
    >
      <LoadedList
        aria-label="Public praises"
        from={load}
        items={isExpanded ? praises : praises.slice(0, SHOWN_COUNT)}
        empty={{ title: 'No praises yet' }}
      >
        {({ id, description, recipients, givenBy, createdAt }) => (
          <ListItem
            link={{ to: `${list}.show`, params: { public_praise_id: id } }}
            title={recipients.map(({ name }) => name).join(', ') || 'Praise'}
            subtitle={
              <Facts
                of={[givenBy?.name && `From ${givenBy.name}`, formatWhen(createdAt, { isDayOnly: true })]}
              />
            }
          >
            <p className="line-clamp-3 text-sm wrap-anywhere text-ink-muted">{markdownText(description)}</p>
          </ListItem>
        )}
      </LoadedList>
      {!isExpanded && praises.length > SHOWN_COUNT && (
        <CardBody>
          <Btn size="sm" onClick={() => setExpanded(true)}>
            {`Show ${praises.length - SHOWN_COUNT} More`}
          </Btn>
        </CardBody>
      )}
    </Card>
  );
});
