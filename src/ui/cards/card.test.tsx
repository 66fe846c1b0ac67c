import { fireEvent, screen } from '@testing-library/react';
import { press } from '@testing/press';
import { renderKit } from '@testing/render-kit';
import { expect, test, vi } from 'vitest';
import { Dialog } from '../overlays/dialog';
import { Printing } from '../print/printing';
import { Card, type CardProps } from './card';
import { CardRow } from './card-row';
import { CardSection } from './card-section';
import { sectionKey, withAllToggled } from './open-sections';

const openTitles = () =>
  screen.queryAllByRole('button', { expanded: true }).map((title) => title.textContent);

function Plan({ searchText, ...props }: CardProps & { searchText?: string }) {
  return (
    <Card title="Plan" {...props}>
      <CardSection title="Crew">
        <input aria-label="Foreman" />
      </CardSection>
      <CardSection title="Trucks" searchText={searchText}>
        Fourteen
      </CardSection>
    </Card>
  );
}

test('section keys are safe in an address', () => {
  expect(sectionKey('Plan  Details')).toBe('plan_details_section');
  expect(sectionKey('Check-In Times')).toBe('check_in_times_section');
});

test.each([
  ['', ['x', 'y'], 'x,y'],
  ['x,y', ['x', 'y'], ''],
  ['y,x', ['x', 'y'], 'x,y'],
  ['x', [], 'x'],
])('toggling all of "%s" among %j gives "%s"', (open, all, expected) => {
  expect(withAllToggled(open, all)).toBe(expected);
});

test('reports its open sections in the order of opening, and follows a new list', () => {
  const onSet = vi.fn();
  const { rerender } = renderKit(<Plan openSections="trucks_section" onSetOpenSections={onSet} />);

  press('Crew');
  press('Trucks');
  press('Expand all');
  expect(onSet.mock.calls.flat()).toEqual([
    'trucks_section,crew_section',
    'crew_section',
    'crew_section,trucks_section',
  ]);

  rerender(<Plan openSections="crew_section" />);
  expect(openTitles()).toEqual(['Crew']);
});

test('printing opens no section, and leaves a closed one off the paper', () => {
  const { app } = renderKit(<Plan openSections="crew_section" />);
  app.use(Printing);

  fireEvent(window, new Event('beforeprint'));
  expect(openTitles()).toEqual(['Crew']);
  expect(screen.queryByText('Fourteen')).toBeNull();

  const isOnPaper = (title: string) =>
    !screen.getByRole('button', { name: title }).closest('.print\\:hidden');
  expect([isOnPaper('Crew'), isOnPaper('Trucks')]).toEqual([true, false]);
  fireEvent(window, new Event('afterprint'));
});

test('"Collapse all" also closes a section that started open', () => {
  renderKit(
    <Card title="Plan">
      <CardSection title="Crew" isInitiallyOpen>
        Six
      </CardSection>
      <CardSection title="Trucks">Fourteen</CardSection>
    </Card>,
  );

  press('Expand all');
  press('Collapse all');
  expect(openTitles()).toEqual([]);
});

test('a closed section keeps what was typed in it', () => {
  renderKit(<Plan />);
  expect(screen.queryByLabelText('Foreman')).toBeNull();

  press('Crew');
  fireEvent.change(screen.getByLabelText('Foreman'), { target: { value: 'Marcus' } });
  press('Crew');
  press('Crew');

  expect(screen.getByLabelText('Foreman')).toHaveValue('Marcus');
});

test('a search opens a section from its fourth character', () => {
  const { rerender } = renderKit(<Plan searchText="fou" />);
  expect(openTitles()).toEqual([]);

  rerender(<Plan searchText="four" />);
  expect(openTitles()).toEqual(['Trucks']);
});

test.each([
  [0, '0'],
  [null, '-'],
  ['', '-'],
  [NaN, '-'],
])('a row shows %s as %s', (value, text) => {
  renderKit(<CardRow label="Tons">{value}</CardRow>);

  expect(screen.getByRole('definition')).toHaveTextContent(text);
});

test('rows look as their card says, unless they say otherwise or are in a dialog', () => {
  renderKit(
    <Card textAlign="right">
      <CardRow label="Tons">184</CardRow>
      <CardRow label="Site" textAlign="left">
        Elm Street
      </CardRow>
      <Dialog title="Ticket" onClose={() => {}}>
        <CardRow label="Material">Sand</CardRow>
      </Dialog>
    </Card>,
  );

  expect(screen.getByText('184')).toHaveClass('text-right');
  expect(screen.getByText('Elm Street')).not.toHaveClass('text-right');
  expect(screen.getByText('Sand')).not.toHaveClass('text-right');
});
