import { tracked } from '@core/reactive/tracked';
import type { Flow, Run } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { fromPromise } from '@core/tasks/waits';
import { ViewState } from '@core/views/view-state';
import { isNumeric } from '@lib/numbers/parse-number';
import { FlashMessages } from '@platform/flash/flash-messages';
import {
  type Bounds,
  boundsOf,
  coordinatesOf,
  cornersOf,
  type LatLng,
  latLngOf,
  squareAround,
} from '@platform/maps/geometry';
import { type GeocodeRequest, Maps, type Place, type PlaceSuggestion } from '@platform/maps/maps';
import { CurrentPosition } from '@session/location/current-position';
import type { InputProps } from '@ui/inputs/input-props';
import { NO_ADDRESS, type PickedAddress } from './picked-address';

export interface AddressPickerProps extends InputProps<PickedAddress> {
  /** Set this if the user has worded the address themselves. A moved pin then leaves the text alone. Read only at first. */
  isAddressLocked?: boolean;
  /** Shows the whole area of a found place, because the user still has to put the pin on the gate. */
  relaxZooming?: boolean;
  /** The map opens here if there is no pin. By default, it opens at the branch. */
  startsAt?: LatLng | null;
  /** Called with each search for a position. A form can wait for it, and not save the address without a position. */
  onResolve?: (search: Run<unknown>) => void;
}

export class AddressPickerState extends ViewState<AddressPickerProps> {
  @tracked accessor view: Bounds | null = null;
  /** The user writes the address by hand. So neither the geocoder nor a moved pin changes the text. */
  @tracked accessor canEnterCustomAddress = false;
  /** The geocoder's name for the place under the pin. */
  @tracked accessor resolvedAddress: string | null = null;
  @tracked accessor problem: string | null = null;

  /**
   * The position of the pin when the user began to type. It belongs to the former address, so the value has no coordinates until
   * the new text is found.
   */
  @tracked private accessor heldPin: LatLng | null = null;
  private needsGeocoding = false;
  /** The user has said that the text is their own wording. So a changed text does not move the pin. */
  private hasOwnWording = false;
  private ownPin: LatLng | null = null;

  get value(): PickedAddress {
    return this.props.value ?? NO_ADDRESS;
  }

  get pin(): LatLng | null {
    return latLngOf(this.value.coordinates) ?? this.heldPin;
  }

  override setUp(): void {
    const { address, isAddressFormattedAddress } = this.value;
    this.hasOwnWording = isAddressFormattedAddress;
    this.canEnterCustomAddress = isAddressFormattedAddress || Boolean(this.pin && this.props.isAddressLocked);

    // The map moves when the form sets another pin, but not when the user moves the pin.
    this.watch(
      () => [this.pin?.lat, this.pin?.lng],
      () => {
        const { pin, ownPin } = this;
        if (pin && (pin.lat !== ownPin?.lat || pin.lng !== ownPin.lng)) this.view = squareAround(pin);
      },
    );

    if (address && !this.pin) this.resolve(() => this.findAddress({ address }, { keepsText: true }));
  }

  /** The latest thing that the user did decides where the pin goes. */
  readonly resolveTask = task(this, { policy: 'restartable' }, function* (resolve: () => Flow): Flow {
    this.problem = null;
    this.needsGeocoding = false;

    yield* resolve();
    this.props.onCommit?.();
  });

  private resolve(search: () => Flow): void {
    this.resolveTask.start(search);
    if (this.resolveTask.last) this.props.onResolve?.(this.resolveTask.last);
  }

  readonly type = (address: string): void => {
    this.resolveTask.cancelAll();
    this.problem = null;

    if (this.hasOwnWording && this.pin) {
      this.problem = 'The pin stays where it is. If this is another place, move the pin, too.';
      return this.report({ address, skipGeocoding: true });
    }

    this.needsGeocoding = true;
    this.heldPin = address ? this.pin : null;
    this.report({ address, coordinates: null, placeId: null, skipGeocoding: false });
  };

  readonly finishTyping = (): void => {
    const { address } = this.value;
    const keepsText = this.canEnterCustomAddress;

    if (this.needsGeocoding && address.trim()) {
      this.resolve(() => this.findAddress({ address }, { keepsText }));
    } else if (this.resolveTask.isIdle) {
      this.props.onCommit?.();
    }
  };

  readonly pick = ({ placeId, description }: PlaceSuggestion): void => {
    this.canEnterCustomAddress = false;
    this.hasOwnWording = false;
    this.heldPin = this.pin;
    this.report({ ...NO_ADDRESS, address: description, placeId });
    this.resolve(() => this.findAddress({ placeId }, { keepsText: false }));
  };

  readonly movePin = (point: LatLng): void => {
    this.resolve(() => this.placePin(point));
  };

  readonly getUserLocation = (): void => {
    this.resolve(() => this.goToDevice());
  };

  readonly setCanEnterCustomAddress = (isOn: boolean): void => {
    this.canEnterCustomAddress = isOn;
    this.hasOwnWording = isOn;

    const { pin } = this;
    this.report({
      isAddressFormattedAddress: isOn,
      ...(!isOn && this.resolvedAddress && { address: this.resolvedAddress }),
      ...(isOn && pin && { ...this.pinnedAt(pin), skipGeocoding: true }),
    });
    this.props.onCommit?.();
  };

  private *findAddress(request: GeocodeRequest, { keepsText }: { keepsText: boolean }): Flow {
    const typedPoint = 'address' in request ? latLngIn(request.address) : null;
    if (typedPoint) return yield* this.goTo(typedPoint);

    const place = yield* this.geocode(request);
    this.resolvedAddress = place?.formattedAddress ?? null;

    if (place === null && !this.canEnterCustomAddress) {
      this.problem =
        "We couldn't look this address up just now. Put the pin where it is, or save without one.";
      // The pin belongs to the former address. Without it, the server looks the new one up when the form is saved.
      this.heldPin = null;
      return;
    }

    if (!place) {
      this.problem = "We couldn't find this address. Put the pin where it is.";
      // From now on, only this text names the place. Placing the pin must not replace it.
      this.canEnterCustomAddress = true;
      if (!this.heldPin) return;

      this.report({ ...this.pinnedAt(this.heldPin), skipGeocoding: true });
      // The form is being saved, so it closes before anybody has read the problem.
      if (this.props.isDisabled)
        this.use(FlashMessages).warning(
          `We couldn't find "${this.value.address}", so its pin is still at the former place. To move it, edit the address again.`,
          { sticky: true },
        );
      return;
    }

    this.report({
      ...this.pinnedAt(place.location),
      ...(!keepsText && { address: place.formattedAddress }),
      placeId: place.placeId,
      skipGeocoding: this.canEnterCustomAddress,
    });
    this.view = this.props.relaxZooming ? yield* this.areaOf(place) : squareAround(place.location);
  }

  private *goTo(point: LatLng): Flow {
    this.view = squareAround(point);
    yield* this.placePin(point);
  }

  private *placePin(location: LatLng): Flow {
    this.report({ ...this.pinnedAt(location), placeId: null, skipGeocoding: true });

    const place = yield* this.geocode({ location });
    this.resolvedAddress = place?.formattedAddress ?? null;
    if (!place) return;

    const keepsText = this.canEnterCustomAddress && this.value.address;
    this.report({ placeId: place.placeId, ...(!keepsText && { address: place.formattedAddress }) });
  }

  private *goToDevice(): Flow {
    let location: LatLng;

    try {
      const { latitude, longitude } = yield* this.use(CurrentPosition).locate();
      location = { lat: latitude, lng: longitude };
    } catch {
      this.problem = "We couldn't get your location.";
      return;
    }

    yield* this.goTo(location);
  }

  private *areaOf({ postalCode, viewport, location }: Place): Flow<Bounds | null> {
    const postalArea = postalCode ? yield* this.geocode({ address: postalCode }) : undefined;

    return boundsOf([location, ...cornersOf(postalArea?.viewport ?? viewport)]);
  }

  /** Returns undefined if there is no such place, and null if the geocoder could not be asked. */
  private *geocode(request: GeocodeRequest): Flow<Place | null | undefined> {
    const maps = this.use(Maps);
    const places = yield* fromPromise(() => maps.geocode(request).catch(() => null));

    return places ? places[0] : null;
  }

  private pinnedAt(point: LatLng): Pick<PickedAddress, 'coordinates'> {
    const coordinates = coordinatesOf(point);
    this.ownPin = latLngOf(coordinates);
    this.heldPin = null;

    return { coordinates };
  }

  private report(changes: Partial<PickedAddress>): void {
    this.props.onChange({ ...this.value, ...changes });
  }
}

/** Reads a text such as "41.88, -87.63", which is a position and not an address. */
function latLngIn(text: string): LatLng | null {
  const parts = text.split(',');

  return parts.length === 2 && parts.every(isNumeric)
    ? latLngOf({ latitude: parts[0], longitude: parts[1] })
    : null;
}
