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

/** Shows until the code that makes up names has loaded. */
const PLACEHOLDER = '•••';

/** Replaces private information with made-up names, so that the application can be shown to outsiders. */
export class Masking extends Service {
  @tracked private accessor faker: Faker | undefined;

  /** Maps each kind to its real values, with the made-up value of each. They stay the same until the page is reloaded. */
  readonly #fakesByKind = new Map<string, Map<unknown, string>>();
  readonly #realsByFake = new Map<unknown, unknown>([[PLACEHOLDER, PLACEHOLDER]]);
  readonly #masked = new WeakSet();

  readonly #translator = this.use(GoogleTranslate);
  readonly #properNames = this.use(ProperNames);

  /** Read only once. Values are replaced when records arrive, so a change needs a reload of the page. */
  readonly isOn = this.use(LocalSettings).isOn(null, SETTING);

  readonly toggleCircusMode = (): void => {
    if (!this.use(UnsavedWork).mayReload()) return;

    this.use(LocalSettings).setSetting(null, SETTING, !this.isOn);
    this.use(Page).reload();
  };

  /** Loads the code that makes up names. It is large, so this happens only if masking is on. */
  async prepare(): Promise<void> {
    if (this.isOn) await this.#loadFaker();
  }

  /** Returns the made-up value for a real one. An empty value, or one of an unknown kind, is returned unchanged. */
  mock<Value>(kind: string, real: Value): Value | string {
    if (Array.isArray(real)) return real.map((each: unknown) => this.mock(kind, each)) as Value;

    const fakeKind = dasherize(kind);
    if (!real || typeof real === 'object' || !isFakeKind(fakeKind)) return real;
    // This value comes from a record that was already masked.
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

  /**
   * Each real value needs a made-up one of its own. Otherwise it could not be turned back for a save.
   * Only ordinary names are shared.
   */
  #unusedFake(generate: (faker: Faker, real: string) => string, faker: Faker, real: string): string {
    for (let tries = 0; ; tries++) {
      const fake = generate(faker, real) + (tries > 99 ? ` ${tries}` : '');
      if (ORDINARY_NAMES.has(fake) || !this.#realsByFake.has(fake)) return fake;
    }
  }

  /**
   * Replaces made-up values with the real ones, also inside lists and objects. Call this for
   * everything that is sent to the server.
   */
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

  /** A form may write made-up names into a longer text, such as a meeting's subject. */
  #unMockWithin(text: string): string {
    return [...this.#realsByFake].reduce(
      (result, [fake, real]) => result.replaceAll(String(fake), () => String(real)),
      text,
    );
  }

  /** Returns the value to show for one that did not come with a record, such as a summary's cell. */
  shown<Value>(column: string | null | undefined, value: Value): Value | string {
    return column && this.isOn ? this.mock(getNameFakerType(column), value) : value;
  }

  /** Whether the value was made up, or is a list or an object that contains made-up values. */
  isFake(value: unknown): boolean {
    return this.#realsByFake.has(value) || (typeof value === 'object' && !!value && this.#masked.has(value));
  }

  /**
   * Replaces a resource's private values if masking is on. If the screens are translated, collects its
   * names, which must stay untranslated.
   */
  mask(resource: WireResource): WireResource {
    if (!this.isOn && this.#translator.toLang === 'en') return resource;
    const { type, attributes = {}, meta } = resource;

    return {
      ...resource,
      attributes: this.#maskMembers(attributes, MODELS_TO_MOCK[type]),
      meta: meta && this.#maskMembers(meta),
    };
  }

  /** Returns the server-computed values to show, if they were requested without their record. */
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

    const copy: object = Array.isArray(value)
      ? value.map((item, place) => {
          const kind = typeof item === 'string' && lookUp(kinds, String(place));
          return kind ? this.#shownName(kind, item) : this.#maskInside(item, kinds);
        })
      : this.#maskMembers(value, kinds);
    const items: unknown[] = Object.values(copy);
    if (Object.values(value).every((item, place) => item === items[place])) return value;

    if (this.isOn) this.#masked.add(copy);
    return copy;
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
