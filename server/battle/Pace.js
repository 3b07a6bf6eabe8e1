/** Lets something happen every `interval` ms on average, and a few times at once after a hiccup of the network. */
export class Pace {
  #due = 0;

  constructor(interval, burst = 3) {
    this.interval = interval;
    this.burst = burst;
  }

  allows(now) {
    const due = Math.max(this.#due, now);
    if (due - now > this.interval * (this.burst - 1)) return false;
    this.#due = due + this.interval;
    return true;
  }
}
