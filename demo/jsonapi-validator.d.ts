declare module 'jsonapi-validator' {
  export class Validator {
    /** Throws when the document breaks the published JSON:API schema. */
    validate(document: unknown): void;
  }
}
