import { Scroller } from '@session/layout/scroller';
import { useScrollAncestor } from '@spare/scrolling/use-scroll-ancestor';
import { GroupedAccordion } from '@spare/selects/grouped-accordion';
import { act, fireEvent, screen } from '@testing-library/react';
import { freezeTime } from '@testing/platform-app';
import { renderKit } from '@testing/render-kit';
import type { ReactNode } from 'react';
import { expect, test, vi } from 'vitest';
import { Card } from '../cards/card';
import { CardSection } from '../cards/card-section';
import { Menu, MenuItem } from '../overlays/menu';
import { NearView } from './near-view';
import { NearViewWatcher } from './near-view-watcher';
import { ScrollTo } from './scroll-to';
import { useScrollIntoView } from './use-scroll-into-view';

/** The page is scrolled by 1,000 px, and every element is `top` px from the top of the window. */
function renderScrolled(view: ReactNode, top: number) {
  freezeTime();
  vi.spyOn(window, 'scrollY', 'get').mockReturnValue(1000);
  vi.spyOn(Element.prototype, 'getBoundingClientRect').mockReturnValue(new DOMRect(0, top));

  const kit = renderKit(view);

  return { ...kit, lastScroll: () => kit.app.use(Scroller).scrollTo.last?.args };
}

test('a button scrolls to its target’s place on the page, not in the window', () => {
  const { lastScroll } = renderScrolled(
    <>
      <ScrollTo target="#totals" offset={-20}>
        Totals
      </ScrollTo>
      <p id="totals" />
    </>,
    300,
  );

  fireEvent.click(screen.getByText('Totals'));

  expect(lastScroll()).toEqual([1280, 400]);
});

test('an ambiguous target scrolls nowhere and is reported', () => {
  const { lastScroll, errorReports } = renderScrolled(
    <>
      <ScrollTo target="p">Totals</ScrollTo>
      <p />
      <p />
    </>,
    300,
  );
  const warning = vi.spyOn(errorReports, 'warning');

  fireEvent.click(screen.getByText('Totals'));

  expect(lastScroll()).toBeUndefined();
  expect(warning).toHaveBeenCalledWith(
    expect.stringContaining('Scroll-to: unable to scroll to p. Location: '),
  );
});

test('an element comes into view when it becomes the wanted one', () => {
  function Row({ isWanted }: { isWanted: boolean }) {
    return <p ref={useScrollIntoView<HTMLParagraphElement>({ when: isWanted })} />;
  }

  const { lastScroll, rerender } = renderScrolled(<Row isWanted={false} />, 300);
  expect(lastScroll()).toBeUndefined();

  rerender(<Row isWanted />);
  expect(lastScroll()).toEqual([1180, 400]);
});

test('an accordion shows the group that starts open', () => {
  const { lastScroll } = renderScrolled(
    <GroupedAccordion
      items={['Plant 4']}
      groupOf={() => ({ id: '1' })}
      labelOf={() => 'Northline'}
      openGroupId="1"
      scrollOnExpand
    >
      {(site) => site}
    </GroupedAccordion>,
    300,
  );

  expect(lastScroll()).toEqual([1100, 100]);
});

test.each([
  [-400, [510, 400]],
  [50, undefined],
])('a section toggled at %i px is brought back only from above the window', async (top, scroll) => {
  const { lastScroll } = renderScrolled(
    <Card>
      <CardSection title="Crew">Six</CardSection>
    </Card>,
    top,
  );

  fireEvent.click(screen.getByText('Crew'));
  await act(() => vi.advanceTimersByTimeAsync(200));

  expect(lastScroll()).toEqual(scroll);
});

test('what leaves the view gives way to its placeholder, but not under its open menu', async () => {
  const watch = vi.spyOn(NearViewWatcher.prototype, 'watch').mockReturnValue(() => {});
  const tellNear = (isNear: boolean) => act(() => watch.mock.lastCall?.[1](isNear, 56));
  const { user } = renderKit(
    <NearView height={56} placeholder="Elm Street">
      <Menu>
        <MenuItem>Assign</MenuItem>
      </Menu>
    </NearView>,
  );
  tellNear(true);
  tellNear(false);
  expect(screen.getByText('Elm Street')).toBeVisible();

  tellNear(true);
  await user.click(screen.getByRole('button', { name: 'More actions' }));
  tellNear(false);
  expect(screen.getByRole('menuitem', { name: 'Assign' })).toBeVisible();
});

test('a container is scrolled to the column of an element', () => {
  const scrollTo = vi.spyOn(Element.prototype, 'scrollTo').mockImplementation(() => undefined);
  vi.spyOn(HTMLElement.prototype, 'offsetLeft', 'get').mockReturnValue(640);

  function Today() {
    return (
      <p ref={useScrollAncestor<HTMLParagraphElement>({ targetClass: 'board', side: 'left', offset: -40 })} />
    );
  }

  const { container } = renderKit(
    <div className="board">
      <div>
        <section>
          <Today />
        </section>
      </div>
    </div>,
  );

  expect(scrollTo.mock.contexts[0]).toBe(container.querySelector('.board'));
  expect(scrollTo).toHaveBeenCalledWith({ left: 600, behavior: 'smooth' });
});
