import { routeView } from '@core/router/route-view';
import { companyOf } from '@features/management/companies/company';
import { CultureValuesPanel } from '@features/management/culture-values/culture-values-panel';
import { Btn } from '@ui/buttons/btn';
import { BtnLinkTo } from '@ui/buttons/btn-link-to';
import { emptyOrNoMatches } from '@ui/filters/empty-or-no-matches';
import { ListFilters } from '@ui/filters/list-filters';
import { Dialog } from '@ui/overlays/dialog';
import { PageLayout } from '@ui/page/page-layout';
import { LoadedItems } from '@ui/states/loaded-items';
import { useState } from 'react';
import { PraiseCard } from '../praise-card';
import { useCanPraise } from '../praise-choices';
import { PraiseSummary } from '../praise-summary';
import { PraisesRoute } from './praises.route';

export const PraisesView = routeView(PraisesRoute, ({ route, screen, modelTask }) => {
  const company = companyOf(route);
  const [isShowingSummary, setShowingSummary] = useState(false);
  const [isShowingValues, setShowingValues] = useState(false);

  const canCreate = useCanPraise(company);

  return (
    <PageLayout
      title="Public Praises"
      icon="thumbs-up"
      toolbar={<ListFilters screen={screen} />}
      actions={
        <>
          <Btn icon="heart" onClick={() => setShowingValues(true)}>
            Values
          </Btn>
          <Btn
            icon="chart-bar"
            aria-pressed={isShowingSummary}
            onClick={() => setShowingSummary(!isShowingSummary)}
          >
            Summary
          </Btn>
          {canCreate && (
            <BtnLinkTo to="~public-praises.new" variant="primary" icon="plus">
              New Praise
            </BtnLinkTo>
          )}
        </>
      }
    >
      <LoadedItems
        from={modelTask}
        empty={emptyOrNoMatches(screen, { icon: 'thumbs-up', title: 'No praises yet' })}
      >
        {(praises) => (
          <div className="grid grid-cols-1 gap-4">
            {isShowingSummary && <PraiseSummary praises={praises} />}
            {praises.map((praise) => (
              <PraiseCard
                key={praise.id}
                praise={praise}
                link={{ to: '~public-praises.show', params: { public_praise_id: praise.id } }}
              />
            ))}
          </div>
        )}
      </LoadedItems>
      {isShowingValues && (
        <Dialog title="Culture Values" size="lg" onClose={() => setShowingValues(false)}>
          <CultureValuesPanel company={company} />
        </Dialog>
      )}
    </PageLayout>
  );
});
