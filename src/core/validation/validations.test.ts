import { ServerError } from '@core/errors/server-error';
import { lazy } from '@core/reactive/lazy';
import { tracked } from '@core/reactive/tracked';
import { sleep } from '@core/tasks/waits';
import { autorun } from 'mobx';
import { afterEach, expect, test, vi } from 'vitest';
import type { Rule } from './rule';
import { validates } from './validates';
import { type Validations, validations } from './validations';

afterEach(() => vi.useRealTimers());

test.each<[Rule, unknown[], unknown[], string]>([
  [validates.presence(), [0, false, 'a'], [null, ' ', []], "This field can't be blank"],
  [validates.presence({ description: 'Name', message: '{description}?' }), ['a'], [''], 'Name?'],
  [validates.number(), [0, -1.5], [null, '1', Number.NaN], 'This field must be a number'],
  [validates.number({ allowString: true }), ['1.5'], ['', 'x'], 'This field must be a number'],
  [
    validates.number({ gt: 0, lt: null, allowBlank: true }),
    [1, null, ''],
    [0],
    'This field must be greater than 0',
  ],
  [validates.number({ lte: 9 }), [9], [10], 'This field must be less than or equal to 9'],
  [validates.number({ integer: true }), [2], [2.5], 'This field must be an integer'],
  [validates.length({ max: 2 }), ['ab', null], ['abc'], 'This field is too long (maximum is 2 characters)'],
  [
    validates.format({ type: 'phone' }),
    ['+13125550101', '(312) 555-0101 x12', '312/555-0101 '],
    ['555', null],
    'This field must be a valid phone number',
  ],
  [
    validates.format({ type: 'email' }),
    ['a+b@example.com'],
    ['a@b', 'a b@c.de'],
    'This field must be a valid email address',
  ],
  [
    validates.format({ type: 'url' }),
    ['https://example.com/a?b'],
    ['javascript:a.b'],
    'This field must be a valid url',
  ],
  [validates.format({ regex: /^a/g }), ['a', 'a'], ['b'], 'This field is invalid'],
  [validates.inclusion({ in: ['day'] }), ['day'], ['night', null], 'This field is not included in the list'],
])('standard rule %#', (rule, good, bad, message) => {
  const messagesFor = (value: unknown) => validations({ value }, () => ({ value: rule })).messages;

  expect(good.flatMap(messagesFor)).toEqual([]);
  expect(bad.map(messagesFor)).toEqual(bad.map(() => [message]));
});

class Load {
  @tracked accessor tons: number | null = null;
  @tracked accessor isWeighed = false;
  @tracked accessor trip: Trip | null = null;
  @tracked accessor tripId: string | null = null;

  @lazy get validations(): Validations {
    return validations(this, () => ({
      tons: [
        this.isWeighed && validates.presence(),
        validates.inline(() => (this.tons ?? 0) < 25 || 'Heavy', { isWarning: true }),
      ],
      trip: validates.belongsTo(),
    }));
  }
}

class Trip {
  @tracked accessor loads: Load[] = [];

  validations = validations(this, () => ({ loads: validates.hasMany() }));
}

test('rules are live and conditional, warnings do not block, and records may validate each other', () => {
  const [trip, load] = [new Trip(), new Load()];
  trip.loads = [load];
  load.trip = trip;

  const seen: string[] = [];
  const stop = autorun(() => {
    const { isValid, messages, warningMessages } = trip.validations;
    seen.push([isValid, ...messages, ...warningMessages].join());
  });

  load.isWeighed = true;
  expect(load.validations.attr('tons').isRequired).toBe(true);
  load.tons = 30;
  stop();

  expect(seen).toEqual(['true', "false,This field can't be blank", 'true,Heavy']);
});

test('a relationship whose record is not loaded is still present', () => {
  const load = new Load();
  expect(load.validations.errors).toMatchObject([{ attribute: 'trip' }]);

  load.tripId = '7';
  expect(load.validations.isValid).toBe(true);
});

test('an asynchronous rule asks once for each value, the latest wins, and a failed request passes', async () => {
  vi.useFakeTimers();
  const asked: string[] = [];

  function* isFree(name: string) {
    asked.push(name);
    yield* sleep(name === 'slow' ? 1000 : 10);
    if (name === 'offline') throw new ServerError([{ detail: 'No response' }]);
    return name === 'free' || 'This field must be unique';
  }

  class Site {
    @tracked accessor name = '';

    validations = validations(this, () => ({
      name: [validates.presence(), validates.async({ debounce: 500 }, () => isFree(this.name))],
    }));
  }

  const site = new Site();
  const stop = autorun(() => site.validations.isValid);

  async function type(name: string, pause: number) {
    site.name = name;
    await vi.advanceTimersByTimeAsync(pause);
    return site.validations.isValidating ? 'validating' : site.validations.messages.join();
  }

  expect(await type('s', 100)).toBe('validating');
  expect(await type('slow', 600)).toBe('validating');
  expect(await type('free', 2000)).toBe('');
  expect(await type('offline', 600)).toBe('');
  stop();

  site.name = 'taken';
  const run = site.validations.validate();
  await vi.advanceTimersByTimeAsync(600);

  expect([run.value, site.validations.messages]).toEqual([false, ['This field must be unique']]);
  expect(asked).toEqual(['slow', 'free', 'offline', 'taken']);
});
