import { useApp, useService } from '@core/services/use-service';
import { sortBy } from '@lib/lists/sort-by';
import { SessionUser } from '@session/user/session-user';
import { BtnHref } from '@ui/buttons/btn-href';
import { Card } from '@ui/cards/card';
import { CardsContainer } from '@ui/cards/cards-container';
import { List } from '@ui/lists/list';
import { ListItem } from '@ui/lists/list-item';
import { ListSection } from '@ui/lists/list-section';
import { PageLayout } from '@ui/page/page-layout';
import { LoadedItems } from '@ui/states/loaded-items';
import { observer } from 'mobx-react-lite';
import { BranchValues } from '../branch-values';
import { RESOURCE_LISTS } from '../resource-lists';
import { supportAddress } from '../support-address';

export const AboutView = observer(function AboutView() {
  const { isAdmin } = useService(SessionUser);
  const support = supportAddress(useApp());

  return (
    <PageLayout
      title="Help"
      icon="book"
      width="narrow"
      actions={
        support && (
          <BtnHref href={support} icon="envelope">
            Write to Support
          </BtnHref>
        )
      }
    >
      <CardsContainer>
        <Card title="Learn">
          <List aria-label="Learn" size="sm">
            <ListItem
              title="Glossary Terms"
              subtitle="The words of the trade, to read and to hear"
              icon="glossary-term"
              link={{ to: 'about.glossary-terms' }}
            />
            <ListItem title="Release Notes" icon="release-note" link={{ to: 'browse.release-notes' }} />
            <ListItem title="Newsletters" icon="newsletter" link={{ to: 'browse.newsletters' }} />
          </List>
        </Card>

        <Card title="This Device">
          <List aria-label="This device" size="sm">
            <ListItem
              title="Enable Location"
              icon="location-arrow"
              link={{ to: 'about.enable-location-tracking' }}
            />
          </List>
        </Card>

        <CultureValuesCard />

        <Card title="Resources" subtitle="The lists that all branches share">
          <List aria-label="Resources" size="sm">
            {RESOURCE_LISTS.map(({ route, title, icon }) => (
              <ListItem key={route} title={title} icon={icon} link={{ to: route }} />
            ))}
          </List>
        </Card>

        {isAdmin && (
          <Card title="Administration">
            <List aria-label="Administration" size="sm">
              <ListItem
                title="Third Party Statuses"
                icon="chart-bar"
                link={{ to: 'about.third-party-status' }}
              />
            </List>
          </Card>
        )}
      </CardsContainer>
    </PageLayout>
  );
});

const CultureValuesCard = observer(function CultureValuesCard() {
  const { branches } = useService(BranchValues);
  const withValues = branches.value?.filter((branch) => branch.cultureValues.length > 0);

  return (
    <Card title="Culture Values">
      <LoadedItems
        from={branches}
        items={withValues}
        empty={{ title: 'No culture values yet', isCompact: true }}
      >
        {(shown) => (
          <List aria-label="Culture values" size="sm">
            {shown.map((branch) => (
              <ListSection key={branch.id} title={branch.companyName}>
                {sortBy(branch.cultureValues, 'sequenceIndex').map((value) => (
                  <ListItem key={value.id} title={value.name} subtitle={value.description} />
                ))}
              </ListSection>
            ))}
          </List>
        )}
      </LoadedItems>
    </Card>
  );
});
