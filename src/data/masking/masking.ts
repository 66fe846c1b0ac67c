import { tracked } from '@core/reactive/tracked';
import { Service } from '@core/services/service';
import { FailureReporter } from '@core/tasks/failure-reporter';
import type { Faker } from '@faker-js/faker';
import { dasherize } from '@lib/text/casing';
import { isObject, lookUp } from '@lib/values/objects';
import { Page } from '@platform/page/page';
import { UnsavedWork } from '@platform/page/unsaved-work';
import { LocalSettings } from '@platform/storage/local-settings';
import { GoogleTranslate } from '@platform/translation/google-translate';
import { ProperNames } from '@platform/translation/proper-names';
import type { WireResource } from '../server/document';
import { FAKE_KINDS, getNameFakerType, isFakeKind, ORDINARY_NAMES } from './fake-kinds';
import { ATTRIBUTES_TO_MOCK, type MaskedAttributes, MEMBERS_TO_MOCK, MODELS_TO_MOCK } from './models-to-mock';

const SETTING = 'isHidingPrivateInformation';

/** Shown while the generator of fakes is still on its way. */
const PLACEHOLDER = '•••';

/** Plausible fakes in place of private information, for showing the application to outsiders. */
export class Masking extends Service {
  @tracked private accessor faker: Faker | undefined;

  /** For each kind, the fake of each real value. A value keeps its fake until the page is reloaded. */
  readonly #fakesByKind = new Map<string, Map<unknown, string>>();
  readonly #realsByFake = new Map<unknown, unknown>([[PLACEHOLDER, PLACEHOLDER]]);
  readonly #holders = new WeakSet();

  readonly #translator = this.use(GoogleTranslate);
  readonly #properNames = this.use(ProperNames);

  /** Values are replaced as records arrive, so a page stays as it began. */
  readonly isOn = this.use(LocalSettings).isOn(null, SETTING);

  readonly toggleCircusMode = (): void => {
    if (!this.use(UnsavedWork).mayReload()) return;

    this.use(LocalSettings).setSetting(null, SETTING, !this.isOn);
    this.use(Page).reload();
  };

  /** The generator is large, so it is fetched only while masking is on. */
  async prepare(): Promise<void> {
    if (this.isOn) await this.#loadFaker();
  }

  /** The fake of a value. An empty value, or an unknown kind, is returned as it is. */
  mock<Value>(kind: string, real: Value): Value | string {
    if (Array.isArray(real)) return real.map((each: unknown) => this.mock(kind, each)) as Value;

    const fakeKind = dasherize(kind);
    if (!real || typeof real === 'object' || !isFakeKind(fakeKind)) return real;
    // Masked already, inside the record that it comes from.
    if ((this.#realsByFake.get(real) ?? real) !== real) return real;

    if (!this.faker) {
      this.#loadFaker().catch((failure: unknown) => this.use(FailureReporter).report(failure));
      return PLACEHOLDER;
    }

    const fakes = this.#fakesByKind.get(fakeKind) ?? new Map<unknown, string>();
    const fake = fakes.get(real) ?? this.#unusedFake(FAKE_KINDS[fakeKind], this.faker, String(real));
    this.#fakesByKind.set(fakeKind, fakes.set(real, fake));
    this.#realsByFake.set(fake, ORDINARY_NAMES.has(fake) ? fake : real);
    return fake;
  }

  /** Two real values with one fake could not be told apart when it is turned back. Only ordinary names are shared. */
  #unusedFake(generate: (faker: Faker, real: string) => string, faker: Faker, real: string): string {
    for (let tries = 0; ; tries++) {
      const fake = generate(faker, real) + (tries > 99 ? ` ${tries}` : '');
      if (ORDINARY_NAMES.has(fake) || !this.#realsByFake.has(fake)) return fake;
    }
  }

  /** The value with what is real in place of each fake, also inside lists and objects, for what goes back to the server. */
  unMock<Value>(value: Value): Value {
    if (!this.isOn) return value;
    if (Array.isArray(value)) return value.map((item: unknown) => this.unMock(item)) as Value;
    if (isObject(value) && value.constructor === Object)
      return Object.fromEntries(
        Object.entries(value).map(([name, item]) => [name, this.unMock(item)]),
      ) as Value;

    const real = this.#realsByFake.get(value) as Value | undefined;
    return real ?? (typeof value === 'string' ? (this.#unMockWithin(value) as Value) : value);
  }

  /** A text that a form has put together, such as a meeting's subject, has its fakes among other words. */
  #unMockWithin(text: string): string {
    return [...this.#realsByFake].reduce(
      (result, [fake, real]) => result.replaceAll(String(fake), () => String(real)),
      text,
    );
  }

  /** A value that did not come in a record, such as a summary's cell, as it may be shown. */
  shown<Value>(column: string | null | undefined, value: Value): Value | string {
    return column && this.isOn ? this.mock(getNameFakerType(column), value) : value;
  }

  /** Whether it is a fake, or an object or list with fakes inside. */
  isFake(value: unknown): boolean {
    return this.#realsByFake.has(value) || (typeof value === 'object' && !!value && this.#holders.has(value));
  }

  /** Hides a resource's names, or learns them for a reader whose screens are translated. */
  mask(resource: WireResource): WireResource {
    if (!this.isOn && this.#translator.toLang === 'en') return resource;
    const { type, attributes = {}, meta } = resource;

    return {
      ...resource,
      attributes: this.#maskMembers(attributes, MODELS_TO_MOCK[type]),
      meta: meta && this.#maskMembers(meta),
    };
  }

  /** Meta that was asked for without its record, as it may be shown. */
  shownMeta(meta: Readonly<Record<string, unknown>>): Readonly<Record<string, unknown>> {
    return this.isOn ? this.#maskMembers(meta) : meta;
  }

  #maskMembers(members: object, kinds: MaskedAttributes = {}): Record<string, unknown> {
    const masked = Object.entries(members).map(([name, value]: [string, unknown]) => {
      const key = name.replaceAll('_', '-');
      const kind = lookUp(kinds, key) ?? lookUp(ATTRIBUTES_TO_MOCK, key);
      if (kind) return [name, this.#shownName(kind, value)] as const;

      return [name, this.#maskInside(value, lookUp(MEMBERS_TO_MOCK, key))] as const;
    });

    return Object.fromEntries(masked);
  }

  #maskInside(value: unknown, kinds: MaskedAttributes = {}): unknown {
    if (!Array.isArray(value) && !isObject(value)) return value;

    const holder: object = Array.isArray(value)
      ? value.map((item, place) => {
          const kind = typeof item === 'string' && lookUp(kinds, String(place));
          return kind ? this.#shownName(kind, item) : this.#maskInside(item, kinds);
        })
      : this.#maskMembers(value, kinds);
    const items: unknown[] = Object.values(holder);
    if (Object.values(value).every((item, place) => item === items[place])) return value;

    if (this.isOn) this.#holders.add(holder);
    return holder;
  }

  #shownName(kind: string, real: unknown): unknown {
    const shown = this.isOn ? this.mock(kind, real) : real;
    this.#properNames.add(shown);
    return shown;
  }

  async #loadFaker(): Promise<void> {
    this.faker ??= (await import('@faker-js/faker/locale/en_US')).faker;
  }
}
