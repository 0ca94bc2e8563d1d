// In the browser the code of a screen comes when it is first opened. Not that of the first ones: the router reads its
// settings at the start, and a home tab that has to be waited for stands a third of a second later.
import "./app/_layout";
import "./app/(tabs)/_layout";
import "./app/(tabs)/index";
