import { validates } from '@core/validation/validates';
import { Store } from '@data/store/store';
import { isAdmin } from '@features/organizations/reference-data/list-rights';
import { TOUR_PARTS } from '@features/shell/tours/tour-parts';
import { fields } from '@ui/reference-lists/fields';
import { ReferenceCard } from '@ui/reference-lists/reference-card';
import { referenceList } from '@ui/reference-lists/reference-list';
import { referenceScreens } from '@ui/reference-lists/reference-screens';
import { Select } from '@ui/selects/select';

const PARTS = Object.entries(TOUR_PARTS).map(([value, label]) => ({ value, label }));

const required = (message: string) => validates.presence({ message });

const steps = referenceList({
  type: 'ui-tour-step',
  title: 'Steps',
  kind: 'Step',
  icon: 'list',
  about: 'Each step explains one part of the screen.',
  query: { include: 'ui-tour' },
  scope(route) {
    const uiTourId = route.param('ui_tour_id');

    return { values: { uiTourId } };
  },
  *load(route) {
    const tour = yield* route.use(Store).find('ui-tour', route.param('ui_tour_id'), {
      include: 'ui-tour-steps',
      reload: true,
    });

    return tour.uiTourSteps;
  },
  start: (route) => ({
    sequence:
      Math.max(
        0,
        ...route
          .use(Store)
          .peekAll('ui-tour-step')
          .filter((step) => step.uiTourId === route.param('ui_tour_id'))
          .map((step) => step.sequence ?? 0),
      ) + 1,
  }),
  orderBy: (step) => step.sequence,
  canEdit: isAdmin,
  canDelete: () => true,
  fields: {
    name: fields.text({ rules: required('Name is required') }),
    sequence: fields.number({ label: 'Place' }),
    content: fields.longText({ rules: required('Content is required') }),
    abbreviation: {
      rules: required('Abbreviation is required'),
      input: (props) => (
        <Select<string>
          {...props}
          hint="The part of the screen to light up."
          options={PARTS}
          selectedLabel={props.value}
        />
      ),
      show: (part) => PARTS.find(({ value }) => value === part)?.label ?? part,
    },
  },
});

const tours = referenceList({
  type: 'ui-tour',
  title: 'UI Tours',
  kind: 'UI Tour',
  icon: 'circle-info',
  about: 'Each tour leads new users through a screen.',
  newLabel: 'Add UI Tour',
  searchPlaceholder: 'Search by name',
  canEdit: isAdmin,
  canDelete: () => true,
  fields: {
    name: fields.text({ rules: required('* Name is required') }),
    description: fields.longText(),
    abbreviation: fields.text({
      rules: required('* Abbreviation is required'),
      hint: 'The tour is offered on every screen whose route name contains this.',
    }),
  },
  details: () => <ReferenceCard list={steps} />,
});

export const screens = referenceScreens(tours);
