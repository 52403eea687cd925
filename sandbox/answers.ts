/*
 * Wraps `c.json` before the route runs, so that what is sent through it first passes recursively
 * through `inWords`.
 */
import { createMiddleware } from 'hono/factory';

const figure = /(amount|balance|fee|rate)(from|to)?$/i;

/** Answers leave out lists that hold nothing, and write the figures of every other entry as text. */
export const written = createMiddleware((c, next) => {
  const { json } = c;
  c.json = ((answer: unknown, ...rest: []) => json(inWords(answer) as object, ...rest)) as typeof json;
  return next();
});

/**
 * `isText` is inherited by nested objects and decided anew in each list: an amount in entry 0
 * becomes '12.5', in entry 1 it stays 12.5.
 */
export function inWords(answer: unknown, isText = true): unknown {
  if (Array.isArray(answer)) return answer.map((one, index) => inWords(one, index % 2 === 0));
  if (!answer || Object.getPrototypeOf(answer) !== Object.prototype) return answer;
  const fields = Object.entries(answer).filter(([name, value]) => name !== 'items' || value?.length !== 0);
  return Object.fromEntries(
    fields.map(([name, value]) => [
      name,
      typeof value === 'number' && isText && figure.test(name) ? `${value}` : inWords(value, isText),
    ]),
  );
}
