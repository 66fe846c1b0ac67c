import { routeView } from '@core/router/route-view';
import { DeleteCardButton } from '@features/time-cards/card-actions/delete-card-button';
import { CardEvidence } from '@features/time-cards/card-form/card-evidence';
import { TimeCardForm } from '@features/time-cards/card-form/time-card-form';
import { PageLayout } from '@ui/page/page-layout';
import { Loaded } from '@ui/states/loaded';
import { EditTimeCardRoute } from './edit-time-card.route';
import { TimeCardRoute } from './time-card.route';

export const EditTimeCardView = routeView(EditTimeCardRoute, ({ route, modelTask }) => {
  const { perspective, modelTask: shown } = route.enclosing(TimeCardRoute);
  const card = modelTask.value;
  const userCanDestroy =
    card?.canDelete && (perspective === 'trucker' ? card.isUserBranchMember : card.currentUserCanApprove);
  const toCard = () => route.transitionTo('~time-cards.show');

  function afterDestroy() {
    route.replaceWith('~shifts.show');
  }

  return (
    <PageLayout
      title="Edit Time Card"
      icon="time-card"
      subtitle={card?.driver?.name}
      actions={userCanDestroy && <DeleteCardButton timeCard={card} afterDestroy={afterDestroy} />}
    >
      <Loaded from={modelTask}>
        {(timeCard) => (
          <>
            <TimeCardForm
              timeCard={timeCard}
              onCancel={toCard}
              afterSave={() => {
                shown.reload();
                toCard();
              }}
            />
            {timeCard.tenderJobScheduleShift && <CardEvidence shift={timeCard.tenderJobScheduleShift} />}
          </>
        )}
      </Loaded>
    </PageLayout>
  );
});
