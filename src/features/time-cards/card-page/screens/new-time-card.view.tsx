import { routeView } from '@core/router/route-view';
import { CardEvidence } from '@features/time-cards/card-form/card-evidence';
import { TimeCardForm } from '@features/time-cards/card-form/time-card-form';
import { PageLayout } from '@ui/page/page-layout';
import { Loaded } from '@ui/states/loaded';
import { NewTimeCardRoute } from './new-time-card.route';

export const NewTimeCardView = routeView(NewTimeCardRoute, ({ route, modelTask }) => (
  <PageLayout
    title="New Time Card"
    icon="time-card"
    subtitle={modelTask.value?.tenderJobScheduleShift?.driver?.name}
  >
    <Loaded from={modelTask}>
      {(timeCard) => (
        <>
          <TimeCardForm
            timeCard={timeCard}
            onCancel={() => route.transitionTo('~shifts.show')}
            afterSave={({ id }) => route.replaceWith('~time-cards.show', { params: { time_card_id: id } })}
          />
          {timeCard.tenderJobScheduleShift && <CardEvidence shift={timeCard.tenderJobScheduleShift} />}
        </>
      )}
    </Loaded>
  </PageLayout>
));
