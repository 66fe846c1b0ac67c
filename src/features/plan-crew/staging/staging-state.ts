import { tracked } from '@core/reactive/tracked';
import { computedTask } from '@core/tasks/computed-task';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { all } from '@core/tasks/waits';
import { ViewState } from '@core/views/view-state';
import { saveValues } from '@data/persistence/save-values';
import type { PlanEditorProps } from '@features/plans/editor/plan-editor';
import type { LatLng } from '@platform/maps/geometry';
import { parseCoordinates, textOfPlace } from './coordinates-text';
import { type CrewLocation, crewLocationsOf } from './crew-locations';
import { type EquipmentRequirement, equipmentOf, loadEquipment, WITH_EQUIPMENT } from './equipment-of-plan';

export class StagingState extends ViewState<PlanEditorProps> {
  /** The machine that the next click on the map will place. */
  @tracked accessor isAddingNewLocationFor: EquipmentRequirement | null = null;

  @tracked private accessor selectedGroup: string | null = null;
  @tracked private accessor freshGroups: readonly string[] = [];
  /** Shown while the saves of a move are running. */
  @tracked private accessor locationsAfterMove: readonly CrewLocation[] | null = null;

  readonly loading = computedTask(
    this,
    () => this.props.plan.id,
    function* () {
      return yield* loadEquipment(this.props.plan);
    },
  );

  get locations(): readonly CrewLocation[] {
    return this.locationsAfterMove ?? crewLocationsOf(this.props.plan, this.freshGroups);
  }

  /** The place that a click on the map moves. */
  get selectedLocation(): CrewLocation | undefined {
    const { locations, selectedGroup } = this;

    return (
      locations.find(({ kind, coordinates }) => kind === 'group' && coordinates === selectedGroup) ??
      locations.find(({ kind }) => kind === 'staging')
    );
  }

  get isSaving(): boolean {
    return this.updateLocationTask.isRunning || this.addNewLocationForRequirementTask.isRunning;
  }

  readonly onSelectLocation = ({ kind, coordinates }: CrewLocation): void => {
    if (kind !== 'job-site') this.selectedGroup = kind === 'group' ? coordinates : null;
  };

  readonly onNewLocation = (requirement: EquipmentRequirement | null): void => {
    this.isAddingNewLocationFor = requirement;
  };

  readonly onMarkerChange = (place: LatLng): void => {
    const { isAddingNewLocationFor: waiting, selectedLocation } = this;
    if (this.isSaving) return;

    if (waiting) this.addNewLocationForRequirementTask.start(waiting, textOfPlace(place));
    else if (selectedLocation) this.updateLocationTask.start(selectedLocation, textOfPlace(place));
  };

  readonly addNewLocationForRequirementTask = task(
    this,
    function* (requirement: EquipmentRequirement, coordinates: string): Flow {
      yield* placeAt(requirement, coordinates);

      this.freshGroups = [...this.freshGroups, coordinates];
      this.isAddingNewLocationFor = null;
    },
  );

  /**
   * Moves a place and everything that was put there. Without coordinates, it removes the place. It goes on after the user has
   * left the form.
   */
  readonly updateLocationTask = task(
    { app: this.app },
    { policy: 'drop' },
    (location: CrewLocation, to: string) => this.move(location, to),
  );

  private *move(location: CrewLocation, coordinates: string): Flow {
    const { plan } = this.props;
    const { latitude, longitude } = parseCoordinates(coordinates);
    const placed = equipmentOf(plan).filter(
      (each) => location.coordinates !== '' && each.explicitInboundCoordinates === location.coordinates,
    );

    this.locationsAfterMove = this.locations.map((each) =>
      each.title === location.title ? { ...each, coordinates } : each,
    );
    if (location.kind === 'group') this.selectedGroup = coordinates;

    try {
      yield* all(placed.map((requirement) => placeAt(requirement, coordinates)));
      yield* saveValues(
        plan,
        location.kind === 'staging'
          ? {
              explicitCrewRequirementInboundLatitude: latitude,
              explicitCrewRequirementInboundLongitude: longitude,
            }
          : {},
        WITH_EQUIPMENT,
      );
    } finally {
      this.locationsAfterMove = null;
      this.selectedGroup = null;
      this.freshGroups = [];
    }
  }
}

function placeAt(requirement: EquipmentRequirement, coordinates: string) {
  const { latitude, longitude } = parseCoordinates(coordinates);

  return saveValues(requirement, { explicitInboundLatitude: latitude, explicitInboundLongitude: longitude });
}
