import { type Signal, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { ActivatedRoute } from '@angular/router';
import { map } from 'rxjs';

/**
 * A query parameter of the address, for the page that names it. None of them reach component inputs: those belong to whoever
 * embeds the component, and anyone can write an address.
 */
export function queryParam(name: string): Signal<string | undefined> {
  const { queryParamMap } = inject(ActivatedRoute);
  return toSignal(queryParamMap.pipe(map((params) => params.get(name) ?? undefined)), { requireSync: true });
}
