import { routeView } from '@core/router/route-view';
import { Router } from '@core/router/router';
import { useApp } from '@core/services/use-service';
import { validates } from '@core/validation/validates';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import { Clock } from '@platform/clock/clock';
import { FlashMessages } from '@platform/flash/flash-messages';
import { latLngOf } from '@platform/maps/geometry';
import { SessionUser } from '@session/user/session-user';
import { CoordinatesMap } from '@ui/addresses/coordinates-map';
import { Form } from '@ui/forms/form';
import { FormSection } from '@ui/forms/form-section';
import { useForm } from '@ui/forms/use-form';
import { useFormValues } from '@ui/forms/use-form-values';
import { MapMarker } from '@ui/maps/map-marker';
import { MapView } from '@ui/maps/map-view';
import { RecordPage } from '@ui/page/record-page';
import { observer } from 'mobx-react-lite';
import { TransmissionIndicator } from '../status/transmission-indicator';
import { type LocationSubject, SubmitLocationRoute } from './submit-location.route';

export const SubmitLocationView = routeView(SubmitLocationRoute, ({ modelTask }) => (
  <RecordPage
    from={modelTask}
    title="Submit Location"
    icon="location-arrow"
    width="narrow"
    header={({ user }) => ({ subtitle: user.name, status: <TransmissionIndicator userId={user.id} /> })}
  >
    {(subject) => <LocationEventForm {...subject} />}
  </RecordPage>
));

const LocationEventForm = observer(function LocationEventForm({
  user,
  ownPosition,
  locatedAt,
}: LocationSubject) {
  const app = useApp();
  const leave = () => app.use(Router).transitionTo('browse.users.show');
  const canChangeCoordinates = app.use(SessionUser).isAdmin;
  const position = latLngOf(ownPosition);

  const form = useForm({
    model: useFormValues({ position: ownPosition ?? null }),
    rules: () => ({ position: validates.presence() }),
    submit({ position }) {
      // The page may have been open for a while, so a position from the device keeps the time at which it was taken.
      const isFromDevice = position === ownPosition;

      return saveValues(app.use(Store).create('user-location-event', { user }), {
        eventLatitude: String(position?.latitude),
        eventLongitude: String(position?.longitude),
        eventAt: (isFromDevice && locatedAt) || app.use(Clock).now(),
        provenance: isFromDevice ? 'gps' : 'map',
      });
    },
    afterSubmit() {
      app
        .use(FlashMessages)
        .success(
          ownPosition
            ? 'Your current location was submitted. Thanks!'
            : `${user.name ?? 'The user'}'s location was submitted.`,
        );
      leave();
    },
  });

  return (
    <Form form={form} submitLabel="Submit Location" onCancel={leave}>
      <FormSection>
        {position && !canChangeCoordinates ? (
          <MapView
            label="Your position on the map"
            center={position}
            zoom={14}
            className="rounded-control border"
          >
            <MapMarker position={position} title="You are here" />
          </MapView>
        ) : (
          <CoordinatesMap
            {...form.field('position')}
            hint={!canChangeCoordinates && 'Only an administrator can place the pin by hand.'}
            isDisabled={form.isSubmitting || !canChangeCoordinates}
          />
        )}
      </FormSection>
    </Form>
  );
});
