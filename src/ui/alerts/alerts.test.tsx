import { LocalSettings } from '@platform/storage/local-settings';
import { DismissibleTip } from '@spare/alerts/dismissible-tip';
import { InlineConfirmation } from '@spare/alerts/inline-confirmation';
import { screen } from '@testing-library/react';
import { press } from '@testing/press';
import { renderKit } from '@testing/render-kit';
import { describe, expect, test, vi } from 'vitest';
import { AlertCard } from './alert-card';
import { AlertCards } from './alert-cards';

describe('an alert card', () => {
  interface Props {
    count?: number;
    isLoading?: boolean;
    isCollapsed?: boolean;
    isCollapsable?: boolean;
  }

  function setUp(initial: Props, openAlerts = '') {
    const owner = { onRefresh: vi.fn(), onCollapseChange: vi.fn() };
    const view = (props: typeof initial) => (
      <AlertCards
        namesHash={{ late: { shortName: 'l', fullName: 'Late' } }}
        openAlerts={openAlerts}
        {...owner}
      >
        <AlertCard name="late" settings="Settings" {...props}>
          Records
        </AlertCard>
      </AlertCards>
    );
    const { rerender } = renderKit(view(initial));

    return { ...owner, update: (props: typeof initial) => rerender(view(props)) };
  }

  test('without records asks for them, opens when they come, and says so once', () => {
    const { onRefresh, onCollapseChange, update } = setUp({});

    press(/^Late/);
    expect(onRefresh.mock.calls).toEqual([['l']]);

    update({ isLoading: true });
    update({ count: 2 });
    update({ count: 3 });
    expect(screen.getByText('Records')).toBeVisible();
    expect(onCollapseChange.mock.calls).toEqual([['l', true]]);
  });

  test('that is named in the address joins the load under way, and stays shut once closed', () => {
    const { onRefresh, onCollapseChange, update } = setUp({ isLoading: true }, 'x,l');

    update({ count: 2 });
    expect(screen.getByText('Records')).toBeVisible();
    expect(onRefresh).not.toHaveBeenCalled();

    press(/^Late/);
    update({ count: 2, isLoading: true });
    expect(screen.queryByText('Records')).toBeNull();
    expect(onCollapseChange.mock.calls).toEqual([['l', false]]);
  });

  test('that cannot be closed shows its records', () => {
    setUp({ count: 1, isCollapsed: false, isCollapsable: false });

    press(/^Late/);
    expect(screen.getByText('Records')).toBeVisible();
  });

  test('opens for its settings, which its title then closes first', () => {
    setUp({ count: 1 });

    press('Settings of Late');
    expect(screen.getByText('Settings')).toBeVisible();

    press(/^Late/);
    expect(screen.queryByText('Settings')).toBeNull();
    expect(screen.getByText('Records')).toBeVisible();
  });
});

test('a button asks in its own place, and acts only on Yes', () => {
  const [onConfirm, onCancel] = [vi.fn(), vi.fn()];
  renderKit(<InlineConfirmation {...{ onConfirm, onCancel }}>Release trucks</InlineConfirmation>);

  for (const answer of ['No', 'Yes']) {
    press('Release trucks');
    expect(screen.getByRole('group', { name: 'Are you sure?' })).toBeVisible();
    press(answer);
  }

  expect(onCancel).toHaveBeenCalledOnce();
  expect(onConfirm).toHaveBeenCalledOnce();
});

test('a tip goes for good when dismissed, and after its date', () => {
  const { app } = renderKit(
    <>
      <DismissibleTip tip="Drag">Drag a plan</DismissibleTip>
      <DismissibleTip tip="Old" expiresAfter={new Date(0)}>
        Old news
      </DismissibleTip>
    </>,
  );
  expect(screen.queryByText('Old news')).toBeNull();

  press('Dismiss');

  expect(screen.queryByText('Drag a plan')).toBeNull();
  expect(app.use(LocalSettings).getSetting('tips', 'isHidingDrag')).toBe(true);
});
